#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <limits>
#include <vector>

#include "engine/drawing/Image.h"

namespace engine {

/// Pixels on the graphics side. They get there when first drawn, and again after the graphics were closed and reopened.
class Texture {
public:
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    virtual ~Texture();

    /// The OpenGL name, uploaded if need be. Only while the graphics are open.
    unsigned Handle();
    /// Whether what was uploaded last is what it shows now.
    bool IsCurrent() const { return uploaded && !HasChanged(); }
    /// For what is to be seen now: whether it can be drawn without a wait. What can't is hurried.
    virtual bool IsReady() { return true; }
    virtual void Free();
    static void FreeAll();
    /// How much of a pixel letters cover, not colours: drawn beside a picture's page, in the same batch.
    const bool holdsLetters;

protected:
    explicit Texture(bool holdsLetters = false);
    /// Fills the bound texture.
    virtual void Upload() = 0;
    /// Whether what was uploaded is out of date.
    virtual bool HasChanged() const { return false; }

    /// Binds it for an upload.
    void Bind();

    bool uploaded = false;

private:
    unsigned handle = 0;
    int place;  // in the list of all textures
};

/// A picture that can be read again at any time. On a player's screen it comes when it is to be seen, and goes when
/// others need its room and it isn't.
class PictureTexture : public Texture {
public:
    enum class Source : char {
        /// Takes time: read in the background, and sent to the graphics side little by little.
        Far,
        /// Small and in memory: there as soon as it is drawn.
        AtHand
    };
    /// `read` may run in the background and touches nothing of the game. An empty result shows nothing.
    explicit PictureTexture(std::function<Image()> read, Source source = Source::Far);
    ~PictureTexture() override;

    /// Goes on reading and sending for a few milliseconds, longer while nobody can play yet. Once a frame on a player's
    /// screen.
    static void WorkOn(bool isPlayed);

    bool IsReady() override;
    void Free() override;

private:
    bool HasCome(double unseen);
    void StopWaiting();
    static void ReadNext();
    void StartReading();
    bool IsRead() const;
    void Upload() override;
    /// What may be sent now.
    struct Allowance {
        std::chrono::steady_clock::time_point end = std::chrono::steady_clock::time_point::max();
        long bytes = std::numeric_limits<long>::max();
        bool IsLeft() const { return bytes > 0 && std::chrono::steady_clock::now() < end; }
    };
    void Send(Allowance& allowance);
    /// While pictures take too much, frees those that nobody has seen for the longest time.
    static void MakeRoom();

    const Source source;
    bool isWaiting = false;  // for its turn to be read and sent
    double seen = 0;         // by the real clock
    double comes = 0;        // when pictures come late
    long bytes = 0;          // on the graphics side
    static inline long allBytes = 0;

    std::function<Image()> read;
    std::future<std::vector<Image>> reading;
    std::vector<Image> levels;  // the picture, and each half as large as the last; only until they have been sent
    size_t sentLevels = 0;
    int sentRows = 0;  // of the next level
};

/// For plain areas.
Texture& WhiteTexture();

}  // namespace engine
