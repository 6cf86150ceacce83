#include "engine/drawing/frame/Texture.h"

#include <GLES2/gl2.h>

#include <bit>
#include <cstring>

#include "engine/drawing/frame/Graphics.h"

namespace engine {

namespace {

std::vector<Texture*>& AllTextures()
{
    static auto* all = new std::vector<Texture*>;
    return *all;
}

bool MayHaveSmallerCopies(const Image& image)
{
    if (std::has_single_bit(unsigned(image.width)) && std::has_single_bit(unsigned(image.height))) return true;
    static const bool any = [] {
        auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_OES_texture_npot");
    }();
    return any;
}

}  // namespace

Texture::Texture() : place(int(AllTextures().size()))
{
    AllTextures().push_back(this);
}

Texture::~Texture()
{
    Free();
    Texture* last = AllTextures().back();
    AllTextures()[last->place = place] = last;
    AllTextures().pop_back();
}

unsigned Texture::Handle()
{
    if (uploaded && !HasChanged()) return handle;
    if (!handle) {
        glGenTextures(1, &handle);
        glBindTexture(GL_TEXTURE_2D, handle);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    glBindTexture(GL_TEXTURE_2D, handle);
    Upload();
    uploaded = true;
    return handle;
}

void Texture::Free()
{
    if (handle && Graphics::IsOpen()) glDeleteTextures(1, &handle);
    handle = 0;
    uploaded = false;
}

void Texture::FreeAll()
{
    for (Texture* texture : AllTextures())
        texture->Free();
}

PictureTexture::PictureTexture(std::function<Image()> read, bool inBackground) : read(std::move(read))
{
    if (inBackground) early = std::async(std::launch::async, this->read);
}

PictureTexture::~PictureTexture() = default;

void PictureTexture::Upload()
{
    Image image = early.valid() ? early.get() : read();
    if (image.IsEmpty()) image = Image(1, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 image.pixels.data());
    if (!MayHaveSmallerCopies(image)) return;
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
}

Texture& WhiteTexture()
{
    static auto* white = new PictureTexture([] {
        Image image(1, 1);
        image.pixels.assign(4, 255);
        return image;
    });
    return *white;
}

}  // namespace engine
