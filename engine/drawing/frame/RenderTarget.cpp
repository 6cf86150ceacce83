/*
 * Pictures that can be drawn into and then shown like any other. `Pixels` is a texture that makes
 * its own framebuffer and stencil when it is first used, and again after everything was freed,
 * then empty. `RenderTarget` directs drawing there through `Begin` and shares the same pixels with
 * its sprite, so the sprite may outlive it.
 */
#include "engine/drawing/frame/RenderTarget.h"

#include <GLES2/gl2.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/drawing/frame/Graphics.h"

namespace engine {

class RenderTarget::Pixels : public Texture {
public:
    Pixels(int width, int height) : width(width), height(height) {}
    // Called here because the base's destructor no longer reaches this class's `Free`, and the
    // framebuffer would stay behind.
    ~Pixels() override { Free(); }

    bool Bind()
    {
        // Must come first: it makes `frame` when there is none, and binding 0 would mean the
        // screen.
        Handle();
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        return isUsable;
    }

    const int width, height;

private:
    /// Cleared where it lies: zeros for a whole screen would take longer to send than to draw.
    void Upload() override
    {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        // This may happen in the middle of a pass, so the bound framebuffer is remembered and
        // restored. The texture is the one that `Handle` has just bound.
        int former = 0, texture = 0;
        glGetIntegerv(GL_FRAMEBUFFER_BINDING, &former);
        glGetIntegerv(GL_TEXTURE_BINDING_2D, &texture);
        glGenFramebuffers(1, &frame);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, unsigned(texture), 0);
        glGenRenderbuffers(1, &stencil);
        glBindRenderbuffer(GL_RENDERBUFFER, stencil);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
        isUsable = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
        if (isUsable) {
            // A shape drawn before may have left the colour mask closed.
            glColorMask(true, true, true, true);
            glClearColor(0, 0, 0, 0);
            glClear(GL_COLOR_BUFFER_BIT);
        } else {
            Log::WarnOnce("the device can't draw into a picture");
        }
        glBindFramebuffer(GL_FRAMEBUFFER, unsigned(former));
    }
    void Free() override
    {
        // Without an open context the names mean nothing any more and are just forgotten.
        if (frame && Graphics::IsOpen()) {
            glDeleteFramebuffers(1, &frame);
            glDeleteRenderbuffers(1, &stencil);
        }
        frame = stencil = 0;
        Texture::Free();
    }

    unsigned frame = 0, stencil = 0;
    bool isUsable = false;
};

RenderTarget::RenderTarget(int width, int height) : pixels(std::make_shared<Pixels>(width, height))
{
    auto made = std::make_shared<Sprite>();
    made->name = "drawn";
    made->width = float(width);
    made->height = float(height);
    made->v0 = 1;  // what is drawn has its lowest row first
    made->v1 = 0;
    made->texture = pixels;
    sprite = made;
}

Vec2 RenderTarget::PixelSize() const
{
    return {float(pixels->width), float(pixels->height)};
}

bool RenderTarget::Begin()
{
    return pixels->Bind();
}

std::string RenderTarget::ToPng()
{
    if (!Graphics::IsOpen() || !Begin()) return {};
    Image image = ReadPixels(pixels->width, pixels->height);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // A PNG holds colours that aren't multiplied by alpha, so they are divided here: 64 at an
    // alpha of 128 becomes 127. Added light can exceed its alpha, hence the limit of 255.
    for (size_t i = 0; i < image.pixels.size(); i += 4)
        if (const int alpha = image.pixels[i + 3]; alpha > 0 && alpha < 255)
            for (size_t c = i; c < i + 3; ++c)
                image.pixels[c] = (unsigned char)std::min(255, image.pixels[c] * 255 / alpha);
    return image.ToPng();
}

std::shared_ptr<RenderImage> RenderImage::Create(int width, int height)
{
    return std::make_shared<RenderTarget>(std::clamp(width, 1, 4096), std::clamp(height, 1, 4096));
}

// Reads from the lower left corner of the frame. OpenGL gives the lowest row first, so the rows
// are flipped.
Image ReadPixels(int width, int height)
{
    Image image(width, height);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    image.FlipRows();
    return image;
}

}  // namespace engine
