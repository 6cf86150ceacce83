#pragma once
#include <functional>
#include <future>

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
    void Free();
    static void FreeAll();

protected:
    Texture();
    /// Fills the bound texture.
    virtual void Upload() = 0;
    /// Whether what was uploaded is out of date.
    virtual bool HasChanged() const { return false; }

    bool uploaded = false;

private:
    unsigned handle = 0;
    int place;  // in the list of all textures
};

/// A picture that can be read again at any time.
class PictureTexture : public Texture {
public:
    /// `read` runs in the background and touches nothing of the game. An empty result shows nothing.
    explicit PictureTexture(std::function<Image()> read, bool inBackground = false);
    ~PictureTexture() override;

private:
    void Upload() override;

    std::function<Image()> read;
    std::future<Image> early;
};

/// One white pixel, for plain areas.
Texture& WhiteTexture();

}  // namespace engine
