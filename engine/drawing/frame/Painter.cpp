/*
 * Turns a `DrawList` into OpenGL calls. `Upload` sends all vertices and indices at once, `Begin`
 * directs a pass to a picture or the screen, and `DrawBatch` sets textures, stencil and program
 * for each batch. Programs are variants of one pair of shaders, built by `ProgramFor` when first
 * needed and kept until `Close`. The buffers and programs are shared by all calls, so `Open` must
 * have run in the current context before anything is drawn. Drawing changes the context's state
 * and leaves it changed, except that the colour mask is opened again at the end.
 */
#include "engine/drawing/frame/Painter.h"

#include <GLES2/gl2.h>

#include <cstddef>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/drawing/frame/RenderTarget.h"
#include "engine/drawing/frame/Shaders.h"

namespace engine {

namespace {

/// What a batch needs of its program: a sum of these.
enum Needs { Effects = 1, Shape = 2, Letters = 4, AllNeeds = 7 };
// The place in this list is the bit in `Needs`: a sum of 5 defines EFFECTS and LETTERS.
constexpr const char* NeedNames[] = {"EFFECTS", "SHAPE", "LETTERS"};

struct Program {
    unsigned name = 0;
    int viewX = -1, viewY = -1;
};

enum Attribute { Position, PictureAt, Tint, Mode, Tone, PlaceAt, AttributeCount };
// In the order of `Attribute`, whose values are the indices the names are bound to.
constexpr const char* AttributeNames[] = {"position", "pictureAt", "color", "mode", "tone", "placeAt"};

unsigned vertexBuffer = 0, indexBuffer = 0;
Program programs[AllNeeds + 1];
constexpr int PageUnit = 0, LettersUnit = 1;
constexpr int AllWays = -1;
// Counts the calls of `TryNextWay`, and becomes `AllWays` when there is nothing left to try.
int triedWays = 0;  // of drawing

// The defines go in front of the text as a string of their own, so one source serves all variants.
// A failure is logged and the name returned all the same.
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
    // The shape's variant only decides which pixels count, so effects and letters don't matter to
    // it.
    if (batch.stencil == DrawList::Stencil::Shape) return Shape;
    return (batch.usesEffects ? Effects : 0) + (batch.letters ? Letters : 0);
}

const Program& ProgramFor(int needs)
{
    Program& program = programs[needs];
    // A program that failed to link has a name too, so it isn't built again for each batch.
    if (program.name) return program;

    std::string defines;
    for (size_t i = 0; i < std::size(NeedNames); ++i)
        if (needs >> i & 1) defines += std::string("#define ") + NeedNames[i] + "\n";
    program.name = glCreateProgram();
    for (unsigned shader : {Compile(GL_VERTEX_SHADER, defines, shaders::Vertex),
                            Compile(GL_FRAGMENT_SHADER, defines, shaders::Fragment)}) {
        glAttachShader(program.name, shader);
        // This only marks the shader: it lives on while it is attached and goes with the program.
        glDeleteShader(shader);
    }
    // Binding counts from the next link on, so it has to come before it. With the same indices in
    // all variants, `PointAtVertices` needn't know which program is in use.
    for (unsigned i = 0; i < AttributeCount; ++i)
        glBindAttribLocation(program.name, i, AttributeNames[i]);
    glLinkProgram(program.name);
    int done = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &done);
    if (!done) Log::Error("a shader program can't be linked");
    // `glUniform1i` sets values in the program in use, so this one must be chosen first.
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
        // The mask also holds for `glClear`. After a batch that only tests, it is 0 and nothing
        // would be cleared.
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
        // The shape writes 1 wherever a pixel isn't discarded. Inside then draws where it finds 1,
        // outside where it finds anything else, and neither changes the stencil.
        glStencilFunc(shape ? GL_ALWAYS : batch.stencil == Stencil::Inside ? GL_EQUAL : GL_NOTEQUAL, 1, 0xFF);
        glStencilOp(GL_KEEP, GL_KEEP, shape ? GL_REPLACE : GL_KEEP);
    }
    const bool colors = batch.stencil != Stencil::Shape;
    glColorMask(colors, colors, colors, colors);
}

// OpenGL ES 2 can't add a base to the indices, so the attributes start at the batch's first vertex
// and its 16-bit indices count from there. The vertex buffer must be bound.
void PointAtVertices(uint32_t first)
{
    auto point = [&](Attribute attribute, int count, unsigned type, bool normalized, size_t offset) {
        glVertexAttribPointer(attribute, count, type, normalized, sizeof(DrawVertex),
                              reinterpret_cast<const void*>(first * sizeof(DrawVertex) + offset));
    };
    point(Position, 2, GL_FLOAT, false, offsetof(DrawVertex, x));
    point(PictureAt, 2, GL_UNSIGNED_SHORT, true, offsetof(DrawVertex, u));
    point(Tint, 4, GL_UNSIGNED_BYTE, true, offsetof(DrawVertex, color));
    // Not normalized: the shader gets 0 to 255 here and in the tone, and scales them itself.
    point(Mode, 3, GL_UNSIGNED_BYTE, false, offsetof(DrawVertex, additive));
    point(Tone, 4, GL_UNSIGNED_BYTE, false, offsetof(DrawVertex, hue));
    point(PlaceAt, 4, GL_UNSIGNED_SHORT, true, offsetof(DrawVertex, placeX));
}

/// Shows nothing, in place of a page that isn't there yet.
Texture& ClearTexture()
{
    static auto* clear = new PictureTexture([] { return Image(4, 4); }, PictureTexture::Source::AtHand);
    return *clear;
}

void DrawBatch(const DrawList::Batch& batch, const Matrix& view, Missing missing)
{
    const bool isLeftOut = missing == Missing::LeftOut && batch.texture && !batch.texture->IsReady();
    // Even a batch that draws nothing sets the stencil, as it may be the one that clears it.
    // Letters are drawn without their page, since they come from another texture.
    if (!batch.indexCount || (isLeftOut && !batch.letters)) return SetStencil(batch);
    if (batch.letters) {
        glActiveTexture(GL_TEXTURE0 + LettersUnit);
        glBindTexture(GL_TEXTURE_2D, batch.letters->Handle());
        // Back to the page's unit, because later binds and uploads go to whichever unit is active.
        glActiveTexture(GL_TEXTURE0 + PageUnit);
    }
    Texture& page = isLeftOut ? ClearTexture() : batch.texture ? *batch.texture : WhiteTexture();
    glBindTexture(GL_TEXTURE_2D, page.Handle());
    // This has to come after `Handle`, which may send a texture first: that of a `RenderTarget`
    // opens the colour mask to clear itself, and a shape would then show.
    SetStencil(batch);
    const Program& program = ProgramFor(NeedsOf(batch));
    glUseProgram(program.name);
    // Each uniform is a row of the matrix, for a dot product with the position: x becomes xx * x +
    // yx * y + the shift.
    glUniform3f(program.viewX, view.xx, view.yx, view.x);
    glUniform3f(program.viewY, view.xy, view.yy, view.y);
    PointAtVertices(batch.firstVertex);
    glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint16_t)));
}

void Upload(const DrawList& list)
{
    glEnable(GL_BLEND);
    // Colours arrive already multiplied by their alpha. A pixel with colour but an alpha of 0 is
    // therefore added as light.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Textures may be sent between two batches, and rows of one byte per pixel needn't end at a
    // multiple of four.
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
    // A window of 2000 by 1000 around a screen of 1600 by 1000 gives 200, 0.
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
    // The last batch may have been a shape, which closes the colour mask, and `glClear` obeys it.
    glColorMask(true, true, true, true);
    // Multiplied by alpha like all that is drawn: red at an alpha of 0.5 is cleared as 0.5, 0, 0,
    // 0.5. The viewport doesn't limit this, so a wider window is cleared to its edges.
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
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

}  // namespace

void Painter::Open()
{
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
}

// Emptied entries make `ProgramFor` build its programs again after the next `Open`, and the ways
// are tried from the start, as a new context knows none of them.
void Painter::Close()
{
    for (Program& program : programs) {
        glDeleteProgram(program.name);
        program = {};
    }
    triedWays = 0;
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void Painter::Draw(const DrawList& list, Missing missing, RenderImage* screenTarget)
{
    Upload(list);
    bool drewScreen = false;
    for (const DrawList::Pass& pass : list.Passes()) {
        // A target that can't be drawn into loses its pass, and the others go on.
        if (!Begin(pass.target ? pass.target.get() : screenTarget)) continue;
        // The first pass for the screen clears even if it doesn't ask to, since the buffer may
        // hold anything after a swap. Later ones draw over it.
        if (pass.clears || (!pass.target && !drewScreen)) Clear(pass.background);
        drewScreen |= !pass.target;
        for (uint32_t i = pass.firstBatch; i < pass.endBatch; ++i)
            DrawBatch(list.Batches()[i], pass.view, missing);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glColorMask(true, true, true, true);
}

// Passes and their views don't count here, and nothing is cleared: the batches go over what the
// bound frame already shows.
void Painter::DrawOnWindow(const DrawList& list, Missing missing)
{
    const Vec2 window = Device::WindowSize();
    Upload(list);
    glViewport(0, 0, int(window.x), int(window.y));
    for (const DrawList::Batch& batch : list.Batches())
        DrawBatch(batch, {}, missing);
    glColorMask(true, true, true, true);
}

// With nine ways, calls 1 to 9 go to the picture and 10 to 18 to the screen. When `triedWays` is
// 12, for instance, the way is 3, the letters, on the screen.
void Painter::TryNextWay()
{
    if (triedWays == AllWays) return;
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
    // Counted before the return below, or the next call would stop at the same way again.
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
    // Awaited, so that the texture is really sent in this call.
    if (Begin(toPicture ? picture->get() : nullptr)) DrawBatch(nothing->Batches().back(), {}, Missing::Awaited);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glColorMask(true, true, true, true);
    // After the second round the picture is let go, and further calls return at once.
    if (triedWays == 2 * count) {
        picture->reset();
        triedWays = AllWays;
    }
}

}  // namespace engine
