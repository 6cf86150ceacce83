#include "engine/drawing/frame/Graphics.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstddef>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/FrameBuilder.h"
#include "engine/drawing/frame/RenderTarget.h"
#include "engine/drawing/frame/Shaders.h"
#include "engine/drawing/text/Font.h"

namespace engine {

namespace {

/// What a batch needs of its program: a sum of these.
enum Needs { Effects = 1, Shape = 2, Letters = 4, AllNeeds = 7 };
constexpr const char* NeedNames[] = {"EFFECTS", "SHAPE", "LETTERS"};

struct Program {
    unsigned name = 0;
    int viewX = -1, viewY = -1;
};

enum Attribute { Position, PictureAt, Tint, Mode, Tone, PlaceAt, AttributeCount };
constexpr const char* AttributeNames[] = {"position", "pictureAt", "color", "mode", "tone", "placeAt"};

bool open = false, live = false;
unsigned vertexBuffer = 0, indexBuffer = 0;
Program programs[AllNeeds + 1];
constexpr int PageUnit = 0, LettersUnit = 1;
constexpr int AllWays = -1;
int triedWays = 0;                     // of drawing
std::shared_ptr<RenderImage> smaller;  // the screen of a device that draws fewer pixels

/// The frame that is being built, and the one that is shown.
struct Frames {
    DrawList next, shown;
    Vec2 shownSize;  // nothing is shown yet, or it can't stay
    std::string shownBeside;
    bool anyShown = false;
    /// Whether all its pictures were there.
    bool isWhole = false;
    /// The last one differed by decoration only and was left out.
    bool wasSpared = false;
};

Frames& Both()
{
    static auto* frames = new Frames;
    return *frames;
}

bool IsReady(const DrawList::Batch& batch)
{
    return !live || !batch.texture || batch.texture->IsReady();
}

/// Whether drawing the next frame would give the picture that is there; decoration may differ if asked for.
bool IsShown(const Frames& frames, bool sparesDecoration)
{
    if (frames.shownSize != Device::RenderSize() || frames.shownBeside != Device::Surroundings()) return false;
    const auto isCurrent = [](const Texture* texture) { return !texture || texture->IsCurrent(); };
    for (const DrawList::Batch& batch : frames.next.Batches())
        if (!isCurrent(batch.texture) || !isCurrent(batch.letters)) return false;
    return sparesDecoration ? frames.next.IsLike(frames.shown) : frames.next == frames.shown;
}

unsigned Compile(unsigned kind, const std::string& defines, const char* text)
{
    const unsigned shader = glCreateShader(kind);
    const char* parts[] = {defines.c_str(), text};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char message[1000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        Log::Error("a shader can't be compiled: " + std::string(message));
    }
    return shader;
}

int NeedsOf(const DrawList::Batch& batch)
{
    if (batch.stencil == DrawList::Stencil::Shape) return Shape;
    return (batch.usesEffects ? Effects : 0) + (batch.letters ? Letters : 0);
}

const Program& ProgramFor(int needs)
{
    Program& program = programs[needs];
    if (program.name) return program;

    std::string defines;
    for (size_t i = 0; i < std::size(NeedNames); ++i)
        if (needs >> i & 1) defines += std::string("#define ") + NeedNames[i] + "\n";
    program.name = glCreateProgram();
    for (unsigned shader : {Compile(GL_VERTEX_SHADER, defines, shaders::Vertex),
                            Compile(GL_FRAGMENT_SHADER, defines, shaders::Fragment)}) {
        glAttachShader(program.name, shader);
        glDeleteShader(shader);
    }
    for (unsigned i = 0; i < AttributeCount; ++i)
        glBindAttribLocation(program.name, i, AttributeNames[i]);
    glLinkProgram(program.name);
    int done = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &done);
    if (!done) Log::Error("a shader program can't be linked");
    glUseProgram(program.name);
    program.viewX = glGetUniformLocation(program.name, "viewX");
    program.viewY = glGetUniformLocation(program.name, "viewY");
    glUniform1i(glGetUniformLocation(program.name, "page"), PageUnit);
    if (needs & Letters) glUniform1i(glGetUniformLocation(program.name, "letters"), LettersUnit);
    return program;
}

void SetStencil(const DrawList::Batch& batch)
{
    using Stencil = DrawList::Stencil;
    if (batch.clearsStencil) {
        glStencilMask(0xFF);
        glClearStencil(0);
        glClear(GL_STENCIL_BUFFER_BIT);
    }
    if (batch.stencil == Stencil::Free) {
        glDisable(GL_STENCIL_TEST);
    } else {
        const bool shape = batch.stencil == Stencil::Shape;
        glEnable(GL_STENCIL_TEST);
        glStencilMask(shape ? 0xFF : 0);
        glStencilFunc(shape ? GL_ALWAYS : batch.stencil == Stencil::Inside ? GL_EQUAL : GL_NOTEQUAL, 1, 0xFF);
        glStencilOp(GL_KEEP, GL_KEEP, shape ? GL_REPLACE : GL_KEEP);
    }
    const bool colors = batch.stencil != Stencil::Shape;
    glColorMask(colors, colors, colors, colors);
}

void PointAtVertices(uint32_t first)
{
    auto point = [&](Attribute attribute, int count, unsigned type, bool normalized, size_t offset) {
        glVertexAttribPointer(attribute, count, type, normalized, sizeof(DrawVertex),
                              reinterpret_cast<const void*>(first * sizeof(DrawVertex) + offset));
    };
    point(Position, 2, GL_FLOAT, false, offsetof(DrawVertex, x));
    point(PictureAt, 2, GL_UNSIGNED_SHORT, true, offsetof(DrawVertex, u));
    point(Tint, 4, GL_UNSIGNED_BYTE, true, offsetof(DrawVertex, color));
    point(Mode, 3, GL_UNSIGNED_BYTE, false, offsetof(DrawVertex, additive));
    point(Tone, 4, GL_UNSIGNED_BYTE, false, offsetof(DrawVertex, hue));
    point(PlaceAt, 4, GL_UNSIGNED_SHORT, true, offsetof(DrawVertex, placeX));
}

void Draw(const DrawList::Batch& batch, const Matrix& view)
{
    if (!batch.indexCount || (Both().anyShown && !IsReady(batch))) return SetStencil(batch);
    if (batch.letters) {
        glActiveTexture(GL_TEXTURE0 + LettersUnit);
        glBindTexture(GL_TEXTURE_2D, batch.letters->Handle());
        glActiveTexture(GL_TEXTURE0 + PageUnit);
    }
    glBindTexture(GL_TEXTURE_2D, (batch.texture ? *batch.texture : WhiteTexture()).Handle());
    SetStencil(batch);
    const Program& program = ProgramFor(NeedsOf(batch));
    glUseProgram(program.name);
    glUniform3f(program.viewX, view.xx, view.yx, view.x);
    glUniform3f(program.viewY, view.xy, view.yy, view.y);
    PointAtVertices(batch.firstVertex);
    glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint16_t)));
}

void Upload(const DrawList& list)
{
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glActiveTexture(GL_TEXTURE0 + PageUnit);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list.Vertices().Size() * sizeof(DrawVertex)), list.Vertices().begin(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(list.Indices().Size() * sizeof(uint16_t)), list.Indices().begin(),
                 GL_STREAM_DRAW);
    for (unsigned i = 0; i < AttributeCount; ++i)
        glEnableVertexAttribArray(i);
}

/// The lower left one, in a window that may be wider.
Vec2 CornerOfScreen()
{
    return (Device::WindowSize() - Device::ScreenSize()) / 2;
}

/// Directs what follows into a target, or to the screen.
bool Begin(RenderImage* target)
{
    if (!target)
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
    else if (!static_cast<RenderTarget*>(target)->Begin())
        return false;
    const Vec2 size = target ? target->PixelSize() : Device::ScreenSize();
    const Vec2 corner = target ? Vec2{} : CornerOfScreen();
    glViewport(int(corner.x), int(corner.y), int(size.x), int(size.y));
    return true;
}

void Clear(const Color& color)
{
    glColorMask(true, true, true, true);
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

/// Draws all passes; those for the screen go to `screenTarget` where there is one.
void Submit(const DrawList& list, RenderImage* screenTarget)
{
    Upload(list);
    bool drewScreen = false;
    for (const DrawList::Pass& pass : list.Passes()) {
        if (!Begin(pass.target ? pass.target.get() : screenTarget)) continue;
        if (pass.clears || (!pass.target && !drewScreen)) Clear(pass.background);
        drewScreen |= !pass.target;
        for (uint32_t i = pass.firstBatch; i < pass.endBatch; ++i)
            Draw(list.Batches()[i], pass.view);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glColorMask(true, true, true, true);
}

bool ShowsScreen(const DrawList& list)
{
    return std::any_of(list.Passes().begin(), list.Passes().end(),
                       [](const DrawList::Pass& pass) { return !pass.target; });
}

/// A slow device draws fewer pixels than its screen has.
void SubmitFrame(const DrawList& list)
{
    const Vec2 size = Device::RenderSize();
    if (size == Device::ScreenSize() || !ShowsScreen(list)) {
        smaller.reset();
        Submit(list, nullptr);
        return;
    }
    if (!smaller || smaller->PixelSize() != size) smaller = RenderImage::Create(int(size.x), int(size.y));
    Submit(list, smaller.get());

    static auto* copy = new DrawList;
    copy->Clear();
    copy->BeginPass({}, {-1, -1, 2, 2}, 1);
    copy->SetBrush(White, {});
    copy->Quad(*smaller->AsSprite()->texture, {{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}}, {0, Whole, Whole, 0});
    copy->EndPass();
    Submit(*copy, nullptr);
}

/// What a window shows on both sides of the game; null where there is no room.
const SpriteRef& Surroundings()
{
    static auto* shown = new SpriteRef;
    if (Device::WindowSize().x <= Device::ScreenSize().x || Device::Surroundings().empty())
        shown->reset();
    else if (!*shown || (*shown)->name != Device::Surroundings())
        *shown = Sprites::Get(Device::Surroundings());
    return *shown;
}

/// The middle of the picture, as large as covers all of the window.
void DrawSurroundings()
{
    constexpr float Dim = 0.7f;
    const Vec2 window = Device::WindowSize();
    const SpriteRef& shown = Surroundings();
    if (!shown || !Sprites::IsReady(shown)) return;
    const Sprite& picture = *shown;
    const float shape = window.x / window.y * picture.height / picture.width;
    const float across = std::min(1.f, shape), down = std::min(1.f, 1 / shape);  // seen parts of the picture
    const float edge = Device::ScreenSize().x / window.x;                        // of the game, from the middle
    static auto* list = new DrawList;
    list->Clear();
    list->BeginPass({}, {-1, -1, 2, 2}, 1);
    list->SetBrush({Dim, Dim, Dim, 1}, {});
    auto u = [&](float x) { return ToWhole(std::lerp(picture.u0, picture.u1, (1 + x * across) / 2)); };
    auto v = [&](float y) { return ToWhole(std::lerp(picture.v0, picture.v1, (1 + y * down) / 2)); };
    for (auto [left, right] : {std::pair(-1.f, -edge), std::pair(edge, 1.f)})
        list->Quad(*picture.texture, {{{left, -1}, {right, -1}, {right, 1}, {left, 1}}},
                   {u(left), v(-1), u(right), v(1)});
    list->EndPass();
    Upload(*list);
    glViewport(0, 0, int(window.x), int(window.y));
    for (const DrawList::Batch& batch : list->Batches())
        Draw(batch, {});
    glColorMask(true, true, true, true);
}

/// Like a page of letters, but small.
class LetterTexture : public Texture {
public:
    LetterTexture() : Texture(true) {}

private:
    void Upload() override
    {
        const unsigned char pixels[4 * 4] = {};
        glTexImage2D(GL_TEXTURE_2D, 0, GL_ALPHA, 4, 4, 0, GL_ALPHA, GL_UNSIGNED_BYTE, pixels);
    }
};

/// Draws something of no size in every way that the game draws, one a frame, to a picture and to the screen: drivers
/// need their time for a program when it is first used so, and have it while the game starts.
void TryNextWay()
{
    using Stencil = DrawList::Stencil;
    static auto* letters = new LetterTexture;
    // Some drivers make another program for pictures whose height, or neither side, is a power of two.
    static auto* high = new PictureTexture([] { return Image(4, 3); }, PictureTexture::Source::AtHand);
    static auto* odd = new PictureTexture([] { return Image(5, 3); }, PictureTexture::Source::AtHand);
    static auto* picture = new std::shared_ptr<RenderImage>;
    if (!triedWays) *picture = RenderImage::Create(5, 3);
    const struct {
        Texture& texture;
        bool usesEffects = false;
        Stencil stencil = Stencil::Free;
    } ways[] = {{WhiteTexture()},
                {*high},
                {*odd},
                {*letters},
                {*letters, true},
                {WhiteTexture(), true},
                {WhiteTexture(), false, Stencil::Shape},
                {WhiteTexture(), false, Stencil::Inside},
                {*(*picture)->AsSprite()->texture}};
    const int count = int(std::size(ways)), way = triedWays % count;
    const bool toPicture = triedWays < count;
    ++triedWays;
    if (toPicture && way == count - 1) return;  // it can't be drawn into itself

    static auto* nothing = new DrawList;
    nothing->Clear();
    nothing->BeginPass({}, {}, 1);
    nothing->SetStencil(ways[way].stencil);
    nothing->SetBrush(White, {.value = ways[way].usesEffects ? 0.5f : 1});
    nothing->Quad(ways[way].texture, {}, {});
    nothing->EndPass();
    Upload(*nothing);
    if (Begin(toPicture ? picture->get() : nullptr)) Draw(nothing->Batches().back(), {});
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glColorMask(true, true, true, true);
    if (triedWays == 2 * count) {
        picture->reset();
        triedWays = AllWays;
    }
}

}  // namespace

bool Graphics::Open()
{
    if (open) return true;
    if (glGetError() != GL_NO_ERROR) {
        Log::Error("no usable OpenGL ES 2 context");
        return false;
    }
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    open = true;
    return true;
}

bool Graphics::IsOpen()
{
    return open;
}

void Graphics::Close()
{
    if (!open) return;
    Both() = {};
    live = false;
    smaller.reset();
    Texture::FreeAll();
    for (Program& program : programs) {
        glDeleteProgram(program.name);
        program = {};
    }
    triedWays = 0;
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
    open = false;
}

bool Graphics::DrawFrame(bool sparesDecoration)
{
    if (!open) return false;
    Font::TidyPictures();
    Frames& frames = Both();
    BuildFrame(frames.next, frames.isWhole);
    frames.isWhole = Sprites::IsReady(Surroundings());
    for (const DrawList::Batch& batch : frames.next.Batches())
        frames.isWhole &= IsReady(batch);  // asks for each that isn't
    if (!frames.isWhole && !frames.anyShown) {
        // The very first picture is worth a wait: there is nothing else to see yet.
        PictureTexture::WorkOn();
        frames.isWhole = true;
    }
    bool changed = !IsShown(frames, false);
    frames.wasSpared = changed && sparesDecoration && !frames.wasSpared && IsShown(frames, true);
    changed &= !frames.wasSpared;
    const bool isNew = changed && ShowsScreen(frames.next);
    if (changed) {
        SubmitFrame(frames.next);
        DrawSurroundings();
        frames.shownBeside = Device::Surroundings();
        frames.shownSize = frames.isWhole ? Device::RenderSize() : Vec2{};
        frames.anyShown |= !frames.next.Batches().empty();
        std::swap(frames.next, frames.shown);
    }
    if (triedWays != AllWays) TryNextWay();
    if (live) PictureTexture::WorkOn();
    return isNew;
}

void Graphics::SetLive(bool on)
{
    live = on;
}

bool Graphics::IsLive()
{
    return live;
}

bool Graphics::ShowsAll()
{
    return Both().isWhole;
}

void Graphics::ForgetFrame()
{
    Both().shownSize = {};
}

void Camera::Shoot() const
{
    if (!open || !target) return;
    static auto* list = new DrawList;
    BuildShot(*list, *this);
    Submit(*list, nullptr);
    Graphics::ForgetFrame();  // which may show the target
}

Image Graphics::Capture()
{
    if (!open) return {};
    const Vec2 size = Device::ScreenSize();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    Image image = ReadPixels(int(size.x), int(size.y));
    for (size_t i = 3; i < image.pixels.size(); i += 4)
        image.pixels[i] = 255;
    return image;
}

}  // namespace engine
