#pragma once
#include <chrono>
#include <functional>
#include <future>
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
    virtual void Free();
    static void FreeAll();

protected:
    Texture();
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

/// A picture that can be read again at any time.
class PictureTexture : public Texture {
public:
    /// `read` runs in the background and touches nothing of the game. An empty result shows nothing.
    explicit PictureTexture(std::function<Image()> read) : read(std::move(read)) {}
    ~PictureTexture() override;

    /// Reads it in the background now; it then gets to the graphics side little by little, before it is drawn.
    void Prepare();
    /// Goes on with what is prepared, for a few milliseconds. Once a frame, while the graphics are open.
    static void SendPrepared();

    void Free() override;

private:
    void Upload() override;
    void Send(std::chrono::steady_clock::time_point end);

    std::function<Image()> read;
    std::future<std::vector<Image>> reading;
    std::vector<Image> levels;  // the picture, and each half as large as the last; only until they have been sent
    size_t sentLevels = 0;
    int sentRows = 0;  // of the next level
};

/// For plain areas.
Texture& WhiteTexture();

}  // namespace engine
