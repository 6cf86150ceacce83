/*
 * Hands out sprites by name, from files or from pixels. Names go to `Atlas`, which reads the JSON
 * descriptions at once but creates a page's texture only when one of its sprites is asked for; an
 * unknown name gets a drawn placeholder. Files pass through `FromBytes` to `FromImage`, which
 * wraps the pixels in a texture of their own. Sprites of one page share its texture, and reference
 * counts tell which pages are in use.
 */
#include "engine/drawing/Sprite.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/drawing/frame/Texture.h"
#include "engine/drawing/text/Font.h"
#include "engine/files/Files.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

/// The pictures that come with the game: where each lies on the pages of an atlas.
class Atlas {
public:
    /// Read again when the data folder has changed.
    static Atlas& Instance()
    {
        // Not deleted, so it also outlives the statics that are destroyed at exit.
        static auto* atlas = new Atlas;
        // A new folder replaces the whole index. Sprites handed out before live on with their
        // holders, but the same name then gives a new one.
        if (atlas->folder != Files::DataFolder() + "/art/") atlas->Read(Files::DataFolder() + "/art/");
        return *atlas;
    }

    SpriteRef Find(std::string_view name)
    {
        auto at = sprites.find(name);
        if (at == sprites.end()) return nullptr;
        Entry& entry = at->second;
        // Missing on the first request and after `FreeUnused`. The returned reference raises the
        // use count, by which `FreeUnused` sees that the page is needed.
        if (!entry.sprite->texture) entry.sprite->texture = Page(entry.page);
        return entry.sprite;
    }
    bool Has(std::string_view name) const { return sprites.contains(name); }

    // Works by whole pages: a single sprite held outside the map keeps its page and the texture of
    // all its neighbours.
    void FreeUnused()
    {
        std::vector<bool> used(pages.size());
        // The map itself holds one reference, so a count above 1 means somebody else has the
        // sprite.
        for (auto& [name, entry] : sprites)
            if (entry.sprite.use_count() > 1) used[entry.page] = true;
        // Sprites hold the texture as well as the page does, so both have to let go before it is
        // freed.
        for (auto& [name, entry] : sprites)
            if (!used[entry.page]) entry.sprite->texture.reset();
        for (size_t i = 0; i < pages.size(); ++i)
            if (!used[i]) pages[i].texture.reset();
    }

private:
    struct Entry {
        std::shared_ptr<Sprite> sprite;
        size_t page;
    };
    struct PageFile {
        std::string file;
        bool premultiplied;
        std::shared_ptr<Texture> texture;
    };

    void Read(std::string from)
    {
        folder = std::move(from);
        pages.clear();
        sprites.clear();
        for (const std::string& file : Files::List(folder)) {
            if (!file.ends_with(".json")) continue;
            // One broken description is logged and the others are still read. A missing file is
            // parsed as empty text, which throws and ends up here too.
            try {
                Add(nlohmann::json::parse(Files::Read(folder + file).value_or("")));
            } catch (const std::exception& error) {
                Log::Error("the atlas " + file + " can't be read: " + error.what());
            }
        }
        if (pages.empty()) Log::Error("there are no pictures in " + folder);
    }

    void Add(const nlohmann::json& atlas)
    {
        // Page numbers in a description start at 0, those in `pages` run through all of them:
        // after a first file with 3 pages, page 0 of the second is 3.
        const size_t firstPage = pages.size();
        for (const auto& page : atlas.at("pages"))
            pages.push_back({page.at("file"), atlas.value("premultiplied", false), nullptr});
        for (const auto& [name, from] : atlas.at("sprites").items()) {
            const size_t index = from.at("page");
            // Throws when there is no such page, before the sprite is entered, so each
            // `Entry::page` is a valid index.
            const auto& page = atlas.at("pages").at(index);
            auto sprite = std::make_shared<Sprite>();
            const float wide = page.at("width"), high = page.at("height"), x = from.at("x"), y = from.at("y");
            sprite->name = name;
            // The page's size comes from the description, so nothing has to be decoded here. An x
            // of 512 and a w of 256 on a page 2048 wide give 0.25 to 0.375.
            sprite->u0 = x / wide;
            sprite->v0 = y / high;
            sprite->u1 = (x + from.at("w").get<float>()) / wide;
            sprite->v1 = (y + from.at("h").get<float>()) / high;
            sprite->width = from.at("width");
            sprite->height = from.at("height");
            sprite->pivot = {from.at("pivot").at(0), from.at("pivot").at(1)};
            if (auto slice = from.find("slice"); slice != from.end()) {
                sprite->left = slice->at(0);
                sprite->top = slice->at(1);
                sprite->right = slice->at(2);
                sprite->bottom = slice->at(3);
            }
            // When two descriptions have the same name, the one read first stays.
            sprites.emplace(name, Entry{sprite, firstPage + index});
        }
    }

    // Makes the texture on first use and keeps it for the page's other sprites.
    const std::shared_ptr<Texture>& Page(size_t index)
    {
        PageFile& page = pages[index];
        if (!page.texture) {
            // Holds copies of the path and the flag, not the `PageFile`, because `Read` may clear
            // `pages` while the texture still has this function.
            auto read = [path = folder + page.file, premultiplied = page.premultiplied] {
                Image image = Image::Decode(Files::Read(path).value_or(""), premultiplied);
                if (image.IsEmpty()) Log::Error(path + " can't be read");
                return image;
            };
            page.texture = std::make_shared<PictureTexture>(std::move(read));
        }
        return page.texture;
    }

    std::string folder;
    std::vector<PageFile> pages;
    std::map<std::string, Entry, std::less<>> sprites;
};

/// A striped card with the name of what is missing.
Image DrawPlaceholder(const std::string& name)
{
    constexpr int Side = 200, Edge = 6;
    constexpr float Letters = 34;
    Image image(Side, Side);
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side; ++x) {
            // `edge` is true within 6 pixels of a side; the stripes run diagonally and change
            // every 20 steps of x + y.
            const bool edge = std::min({x, y, Side - 1 - x, Side - 1 - y}) < Edge, stripe = (x + y) / 20 % 2;
            const unsigned char color[] = {(unsigned char)(edge     ? 255
                                                           : stripe ? 200
                                                                    : 180),
                                           (unsigned char)(edge ? 255 : 40), (unsigned char)(edge ? 255 : 150), 255};
            std::copy_n(color, 4, image.At(x, y));
        }
    constexpr size_t LineLength = 11;
    float y = Letters + Edge;
    // Lines start at y = 40 and are 34 apart, so five fit (40 to 176) and the rest of a long name
    // is left out.
    for (size_t at = 0; at < name.size() && y < Side; y += Letters) {
        size_t slash = name.find_first_of("/_", at);
        // Breaks behind a slash or underscore within the next 11 characters, otherwise after 11:
        // "items/cube_yellow" becomes "items/", "cube_" and "yellow". Without a separator `slash`
        // is npos, which fails the comparison.
        size_t end = slash < at + LineLength ? slash + 1 : std::min(at + LineLength, name.size());
        Font::Get("text").Write(image, name.substr(at, end - at), 2 * Edge, y, Letters);
        at = end;
    }
    return image;
}

SpriteRef Placeholder(const std::string& name)
{
    // Keeps each placeholder, so that a missing name also gives the same sprite every time.
    static auto* made = new std::map<std::string, SpriteRef>;
    SpriteRef& sprite = (*made)[name];
    Log::WarnOnce("there is no picture art/" + name + ".svg");
    if (!sprite) {
        auto fresh = std::make_shared<Sprite>();
        fresh->name = name;
        // Drawn one unit wide from 200 pixels, whatever size the missing picture would have had.
        fresh->width = fresh->height = 100;
        fresh->texture =
            std::make_shared<PictureTexture>([name] { return DrawPlaceholder(name); }, PictureTexture::Source::AtHand);
        sprite = fresh;
    }
    return sprite;
}

}  // namespace

SpriteRef Sprites::Get(std::string_view name)
{
    SpriteRef found = Atlas::Instance().Find(name);
    return found ? found : Placeholder(std::string(name));
}

bool Sprites::Has(std::string_view name)
{
    return Atlas::Instance().Has(name);
}

SpriteRef Sprites::FromFile(const std::string& path)
{
    auto bytes = Files::Read(path);
    if (!bytes) {
        Log::Warning("no picture file " + path);
        return nullptr;
    }
    return FromBytes(*bytes, path);
}

SpriteRef Sprites::FromImage(Image image, const std::string& name)
{
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    sprite->width = float(image.width);
    sprite->height = float(image.height);
    // The texture's function owns the pixels and returns a copy, so it can be called more than
    // once.
    sprite->texture = std::make_shared<PictureTexture>([image = std::move(image)] { return image; });
    return sprite;
}

SpriteRef Sprites::FromBytes(std::string_view bytes, const std::string& name)
{
    // These bytes are taken as not premultiplied, so `Decode` does that here; `FromImage` expects
    // it done.
    Image image = Image::Decode(bytes, false);
    if (image.IsEmpty()) {
        Log::Warning(name + " is no picture");
        return nullptr;
    }
    return FromImage(std::move(image), name);
}

// Reads width * height * 4 bytes without gaps between rows and copies them, so the caller may free
// its own afterwards. A size of zero or less, or null pixels, gives null.
SpriteRef Sprites::FromPixels(int width, int height, const unsigned char* rgba, const std::string& name)
{
    if (width <= 0 || height <= 0 || !rgba) return nullptr;
    Image image(width, height);
    std::copy_n(rgba, image.pixels.size(), image.pixels.begin());
    image.Premultiply();
    return FromImage(std::move(image), name);
}

bool Sprites::IsReady(const SpriteRef& sprite)
{
    // Where there is nothing to wait for, the answer is yes: without live graphics, a sprite or a
    // texture.
    return !Graphics::IsLive() || !sprite || !sprite->texture || sprite->texture->IsReady();
}

bool Sprites::AreReady(const Object& shown)
{
    bool all = true;
    if (!Graphics::IsLive()) return all;
    for (const SpriteRenderer* renderer : shown.GetAll<SpriteRenderer>())
        all &= IsReady(renderer->sprite);
    return all;
}

void Sprites::FreeUnused()
{
    if (!Graphics::IsLive()) Atlas::Instance().FreeUnused();
}

}  // namespace engine
