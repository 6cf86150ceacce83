/*
 * Defines functions of SDL, OpenGL and the C library under their own names, so that calls from
 * this program land here first; each does its bookkeeping and passes the call on to the library.
 * The loop's calls mark where a frame begins and ends, while the graphics calls and read() add to
 * the `frame` in between. End hands that to Witness::onFrame and empties it. The sizes of textures
 * are kept apart from frames, since they last until the texture is deleted or given new contents.
 */
#include "tools/bench/phone/Witness.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <map>
#include <set>
#include <thread>
#include <utility>

namespace {

using bench::Witness;

/// Seconds since some time ago.
struct Moment {
    double time, cpu;

    static Moment Now()
    {
        // The system tells how long other programs have kept this thread from running.
        static const int told = open("/proc/thread-self/schedstat", O_RDONLY);
        char text[64] = "";
        unsigned long long ran = 0, kept = 0;
        // Reads from offset 0 each time, so the one open file always gives fresh numbers. One byte
        // is left for the closing zero, and if the file can't be read, `kept` stays 0 and the time
        // is the plain clock.
        if (pread(told, text, sizeof text - 1, 0) > 0) std::sscanf(text, "%llu %llu", &ran, &kept);
        return {Read(CLOCK_MONOTONIC) - double(kept) / 1e9, Read(CLOCK_THREAD_CPUTIME_ID)};
    }

private:
    static double Read(clockid_t clock)
    {
        timespec now{};
        clock_gettime(clock, &now);
        return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
    }
};

// The frame under way. End reports only while isRunning is set, and `begun` may be moved forward
// to leave out work that shouldn't count.
Moment begun{};
bool isRunning = false;
Witness::Frame frame;
std::thread::id mainThread;

/// By texture and level.
std::map<GLuint, std::map<GLint, long>> textures;
std::set<GLuint> drawn;
// The texture bound to each unit, as the last glBindTexture left it. There is room for units 0 to
// 7.
GLuint bound[8];
int unit = 0;

/// The library's own function.
template <class F>
F Real(F, const char* name)
{
    // RTLD_NEXT finds the next definition after this program's, which is the library's. A plain
    // call by name would come back to the replacement and never end.
    return reinterpret_cast<F>(dlsym(RTLD_NEXT, name));
}
#define REAL(name) static const auto real = Real(&name, #name)

void Begin()
{
    mainThread = std::this_thread::get_id();
    isRunning = true;
    begun = Moment::Now();
}

void End(bool isShown)
{
    // A frame ends once. After SDL_GL_SwapWindow has reported it as shown, the End(false) of the
    // next SDL_PollEvent finds nothing running.
    if (!std::exchange(isRunning, false)) return;
    const Moment now = Moment::Now();
    frame.seconds = now.time - begun.time;
    frame.cpu = now.cpu - begun.cpu;
    frame.isShown = isShown;
    if (Witness::onFrame) Witness::onFrame(frame);
    frame = {};
}

long BytesOf(GLsizei width, GLsizei height, GLenum format)
{
    const int each = format == GL_ALPHA || format == GL_LUMINANCE ? 1
                     : format == GL_LUMINANCE_ALPHA               ? 2
                     : format == GL_RGB                           ? 3
                                                                  : 4;
    return long(width) * height * each;
}

long BytesOf(GLuint texture)
{
    long sum = 0;
    for (auto& [level, bytes] : textures[texture])
        sum += bytes;
    return sum;
}

}  // namespace

double Witness::Now()
{
    return Moment::Now().time;
}

long Witness::DrawnPictureBytes()
{
    long sum = 0;
    // Deleted textures add nothing, as their sizes are gone. A texture drawn many times counts
    // once.
    for (const GLuint name : std::exchange(drawn, {}))
        sum += BytesOf(name);
    return sum;
}

extern "C" {

// The loop asks for events, waits until the next frame is due, runs it, and shows it if it is new.
int SDL_PollEvent(SDL_Event* event)
{
    REAL(SDL_PollEvent);
    End(false);
    const int found = real(event);
    // With the queue empty, the loop's own work begins. If SDL_Delay follows, it begins anew
    // there, so the idle wait isn't counted.
    if (!found) Begin();
    return found;
}

void SDL_Delay(Uint32 milliseconds)
{
    REAL(SDL_Delay);
    real(milliseconds);
    if (std::this_thread::get_id() == mainThread) Begin();
}

void SDL_GL_SwapWindow(SDL_Window* window)
{
    REAL(SDL_GL_SwapWindow);
    // Ended before the real swap, and glFinish comes after it: the time for the pixels falls
    // between two frames and burdens neither.
    End(true);
    real(window);
    glFinish();
}

/// Pixels are a graphics chip's work, which it does beside the game. Here the driver would do it within its calls: it
/// gets a single one to draw.
SDL_GLContext SDL_GL_CreateContext(SDL_Window* window)
{
    REAL(SDL_GL_CreateContext);
    const SDL_GLContext context = real(window);
    if (context && !std::getenv("PIXELS")) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(0, 0, 1, 1);
    }
    return context;
}

ssize_t read(int file, void* to, size_t count)
{
    REAL(read);
    struct stat about{};
    constexpr size_t Large = 1 << 14;
    // Small reads, and those from anything but regular files, pass without delay.
    if (count < Large || Witness::secondsPerByte <= 0 || fstat(file, &about) != 0 || !S_ISREG(about.st_mode))
        return real(file, to, count);
    const ssize_t got = real(file, to, count);
    // `frame` belongs to the main thread. Reads on other threads are slowed down too, but the game
    // doesn't wait for them in its frame, so they aren't counted.
    if (std::this_thread::get_id() == mainThread) ++frame.filesRead;
    if (got > 0) {
        // A megabyte at 0.004 s a file and 40 MB/s takes 0.004 + 0.025 = 0.029 s longer. The
        // file's share is added per large read, not per opening.
        const double takes = Witness::secondsPerFile + Witness::secondsPerByte * double(got);
        std::this_thread::sleep_for(std::chrono::duration<double>(takes));
    }
    return got;
}

void glActiveTexture(GLenum texture)
{
    REAL(glActiveTexture);
    unit = int(texture - GL_TEXTURE0);
    real(texture);
}

void glBindTexture(GLenum target, GLuint texture)
{
    REAL(glBindTexture);
    bound[unit] = texture;
    real(target, texture);
}

void glDeleteTextures(GLsizei count, const GLuint* names)
{
    REAL(glDeleteTextures);
    for (GLsizei i = 0; i < count; ++i)
        textures.erase(names[i]);
    real(count, names);
}

void glTexImage2D(GLenum target, GLint level, GLint inside, GLsizei width, GLsizei height, GLint border, GLenum format,
                  GLenum type, const void* pixels)
{
    REAL(glTexImage2D);
    // A new image replaces the old size of the same level, so the sum over all textures is what
    // they hold now.
    const long bytes = textures[bound[unit]][level] = BytesOf(width, height, format);
    long all = 0;
    for (auto& [name, levels] : textures)
        all += BytesOf(name);
    Witness::mostPictureBytes = std::max(Witness::mostPictureBytes, all);
    const Moment before = Moment::Now();
    real(target, level, inside, width, height, border, format, type, pixels);
    if (pixels) {
        frame.sentBytes += bytes;
    } else {  // only room, which a graphics chip doesn't fill with zeros
        const Moment after = Moment::Now();
        // Moving the start forward by what the call took removes it from the frame: 2 ms spent
        // here make `begun` 2 ms later.
        begun.time += after.time - before.time;
        begun.cpu += after.cpu - before.cpu;
    }
}

void glTexSubImage2D(GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format,
                     GLenum type, const void* pixels)
{
    REAL(glTexSubImage2D);
    frame.sentBytes += BytesOf(width, height, format);
    real(target, level, x, y, width, height, format, type, pixels);
}

void glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices)
{
    REAL(glDrawElements);
    ++frame.drawCalls;
    // Whatever is bound to any unit counts as drawn, whether or not the shader samples it.
    drawn.insert(std::begin(bound), std::end(bound));
    real(mode, count, type, indices);
}

}  // extern "C"
