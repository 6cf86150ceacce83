#include "Atlas.h"

#include <png.h>

#include <algorithm>
#include <bit>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <limits>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <ranges>
#include <set>
#include <stdexcept>
#include <thread>

namespace art {
namespace {

/// What is seen together and therefore packed together, by the beginnings of names, the longest one that fits. Any
/// other folder has pages of its own. A page is in memory as a whole while anything on it is seen: nothing that a
/// screen shows should bring along pages of another screen, nor what is seen all the time what is seldom seen.
const std::map<std::string, std::string> SharedPages = {
    // On every screen, from the first on.
    {"effects/pixel", "everywhere"},
    {"effects/sun_rays", "everywhere"},
    // In levels as well as on the map: what flies and glitters, the sky, the button for settings, the friends' strip.
    {"map/cloud", "effects"},
    {"map/flake", "effects"},
    {"map/petal", "effects"},
    {"social/strip", "effects"},
    {"ui/icon_gear", "effects"},
    {"ui/round_blue", "effects"},
    // In the dialogs of map and level. The map keeps these and the goals at hand, for the level's dialog.
    {"dialogs/header_level", "frames"},
    {"map/crown", "frames"},
    {"map/crown_shadow", "map"},
    {"ui/badge", "frames"},
    {"ui/button_blue", "frames"},
    {"ui/button_green", "frames"},
    {"ui/check", "frames"},
    {"ui/check_box", "ui"},
    {"ui/close", "frames"},
    {"ui/icon_coin", "frames"},
    {"ui/icon_lock", "frames"},
    {"ui/panel", "frames"},
    {"ui/ribbon_blue", "frames"},
    // On the map, where chests stand.
    {"chests/level_body", "map"},
    {"chests/level_lid", "map"},
    {"chests/star", "map"},
    {"ui/bar_fill_gold", "map"},
    {"ui/icon_coins", "map"},
    {"ui/icon_gift", "map"},
    {"ui/icon_heart", "map"},
    {"ui/icon_map", "map"},
    {"ui/icon_plus", "map"},
    {"ui/icon_shop", "map"},
    {"ui/icon_star", "map"},
    {"ui/icon_team", "map"},
    {"ui/icon_trophy", "map"},
    {"ui/round_green", "map"},
    {"ui/row", "map"},
    {"ui/row_own", "ui"},
    // There while an event runs, and in its dialogs and others.
    {"chests/team", "events"},
    {"map/stage_button", "events"},
    {"ui/button", "events"},
    {"ui/clock", "events"},
    {"ui/icon_video", "events"},
    // What opens there: the list of lands, pages with teams and places, prizes, the settings, also those in a level.
    {"map/land", "lands"},
    {"ui/halo", "lands"},
    {"badges", "pages"},
    {"map/page", "pages"},
    {"ui/medal", "pages"},
    {"map/wheel", "prizes"},
    {"dialogs/glow", "prizes"},
    {"ui/icon_music", "settings"},
    {"ui/icon_quit", "settings"},
    {"ui/icon_sound", "settings"},
    {"ui/round_grey", "settings"},
    {"ui/settings_column", "settings"},
    {"ui/toggle", "settings"},
    // On the map's pages while they have nothing else to show. Characters are just narrow enough to lie side by side.
    {"dialogs/heart", "characters"},
    {"dialogs/tazlo_sad", "characters"},
    // Large, and not on the map's pages, as much of the rest of the folder is.
    {"ui/meadow", "ribbons"},
    {"ui/ribbon_", "ribbons"},
    // Around a board.
    {"boosters", "panel"},
    {"goals", "panel"},
    {"ui/booster_slot", "panel"},
    // On it, with the guest who watches it, and what takes much room on few boards.
    {"board", "items"},
    {"boosters/tool", "items"},
    {"panel/guest", "items"},
    {"items/giant", "large"},
    {"items/soda", "large"},
};

/// Groups that are only needed behind a loading screen, and on the screen all the time after that: few large pages are
/// drawn faster. Others come while the player watches, and a large page takes too long for one frame.
const std::set<std::string> LargePages = {"finale", "items", "loading", "map", "panel"};
constexpr long SmallPage = 1024 * 1024;

/// Of the pictures in this folder only one is seen at a time.
constexpr const char* SinglePictures = "tips";

std::string PageGroup(const std::string& name)
{
    for (const auto& [beginning, group] : SharedPages | std::views::reverse)
        if (name.starts_with(beginning)) return group;
    return name.substr(0, name.find('/'));
}

/// Powers of two: phones shrink pictures well only on such pages.
int SideFor(int pixels)
{
    return int(std::bit_ceil(unsigned(pixels)));
}

/// Knows the free rectangles of a page, each as large as can be, and puts what comes into the highest that holds it.
class Room {
public:
    Room(int width, int height) : free{{0, 0, width, height}} {}

    bool Place(int w, int h, int& x, int& y)
    {
        const Area* best = nullptr;
        for (const Area& area : free)
            if (area.w >= w && area.h >= h && (!best || std::pair(area.y, area.x) < std::pair(best->y, best->x)))
                best = &area;
        if (!best) return false;
        x = best->x, y = best->y;
        Take({x, y, w, h});
        return true;
    }

private:
    struct Area {
        int x, y, w, h;
        bool Contains(const Area& other) const
        {
            return x <= other.x && y <= other.y && x + w >= other.x + other.w && y + h >= other.y + other.h;
        }
        bool Overlaps(const Area& other) const
        {
            return x < other.x + other.w && other.x < x + w && y < other.y + other.h && other.y < y + h;
        }
    };

    void Take(const Area& taken)
    {
        std::vector<Area> parts;
        std::erase_if(free, [&](const Area& area) {
            if (!area.Overlaps(taken)) return false;
            const int right = taken.x + taken.w, bottom = taken.y + taken.h;
            parts.push_back({area.x, area.y, taken.x - area.x, area.h});
            parts.push_back({right, area.y, area.x + area.w - right, area.h});
            parts.push_back({area.x, area.y, area.w, taken.y - area.y});
            parts.push_back({area.x, bottom, area.w, area.y + area.h - bottom});
            return true;
        });
        for (const Area& part : parts) {
            if (part.w <= 0 || part.h <= 0) continue;
            if (std::ranges::any_of(free, [&](const Area& area) { return area.Contains(part); })) continue;
            std::erase_if(free, [&](const Area& area) { return part.Contains(area); });
            free.push_back(part);
        }
    }

    std::vector<Area> free;
};

struct Sheet {
    Page page;
    std::vector<Place> places;  // of its pictures, in the same order
};

struct Sheets {
    long cost = 0;
    std::vector<Sheet> all;
};

/// In pixels: one more page has to save this much, as each change of pages while drawing takes time.
constexpr long CostOfPage = 1024 * 768;

/// Takes out of `members` what finds room on a page of this size.
Sheet Fill(int width, int height, const std::vector<Picture>& pictures, std::vector<size_t>& members)
{
    Sheet sheet{{width, height, {}}, {}};
    Room room(width, height);
    std::erase_if(members, [&](size_t index) {
        int x = 0, y = 0;
        if (!room.Place(pictures[index].w + 2 * Padding, pictures[index].h + 2 * Padding, x, y)) return false;
        sheet.page.pictures.push_back(index);
        sheet.places.push_back({0, x + Padding, y + Padding});
        return true;
    });
    return sheet;
}

/// The pages that take the least memory, none larger than the one before; none at all if they cost `limit` or more.
Sheets PackTightly(const std::vector<Picture>& pictures, const std::vector<size_t>& members, long largest, long limit)
{
    constexpr int SmallestSide = 256;
    long needed = 0;
    for (const size_t index : members)
        needed += long(pictures[index].w) * pictures[index].h;
    Sheets best{limit, {}};
    for (int width = PageSize; width >= SmallestSide; width /= 2)
        for (int height = PageSize; height >= SmallestSide; height /= 2) {
            const long area = long(width) * height, cost = area + CostOfPage;
            if (area > largest || cost >= best.cost) continue;
            if (area < largest && needed > largest) continue;  // only the last pages are worth a choice
            std::vector<size_t> left = members;
            Sheet sheet = Fill(width, height, pictures, left);
            if (sheet.places.empty()) continue;
            Sheets rest;
            if (!left.empty()) {
                rest = PackTightly(pictures, left, area, best.cost - cost);
                if (rest.all.empty()) continue;
            }
            rest.cost += cost;
            rest.all.insert(rest.all.begin(), std::move(sheet));
            best = std::move(rest);
        }
    return best;
}

std::vector<uint8_t> Compose(const Page& page, const std::vector<Picture>& pictures, const std::vector<Place>& places)
{
    std::vector<uint8_t> pixels(size_t(page.w) * page.h * 4);
    // One alone goes on to the end of its page.
    const int margin = page.pictures.size() == 1 ? PageSize : Padding;
    for (const size_t index : page.pictures) {
        const Picture& picture = pictures[index];
        const Place& place = places[index];
        for (int y = -Padding; y < picture.h + margin; ++y)
            for (int x = -Padding; x < picture.w + margin; ++x) {
                const int pageX = place.x + x, pageY = place.y + y;
                if (pageX < 0 || pageY < 0 || pageX >= page.w || pageY >= page.h) continue;
                const int fromX = std::clamp(x, 0, picture.w - 1), fromY = std::clamp(y, 0, picture.h - 1);
                std::memcpy(&pixels[(size_t(pageY) * page.w + pageX) * 4],
                            &picture.pixels[(size_t(fromY) * picture.w + fromX) * 4], 4);
            }
    }
    return pixels;
}

}  // namespace

Layout Pack(const std::vector<Picture>& pictures)
{
    Layout layout;
    layout.places.resize(pictures.size());
    std::map<std::string, std::vector<size_t>> groups;
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        if (std::max(picture.w, picture.h) + 2 * Padding > PageSize || PageGroup(picture.name) == SinglePictures) {
            layout.places[i] = {int(layout.pages.size()), 0, 0};
            layout.pages.push_back({SideFor(picture.w), SideFor(picture.h), {i}});
        } else {
            groups[PageGroup(picture.name)].push_back(i);
        }
    }
    for (auto& [group, members] : groups) {
        // The highest or the largest first: now the one leaves less room, now the other.
        Sheets best{std::numeric_limits<long>::max(), {}};
        const long largest = LargePages.contains(group) ? long(PageSize) * PageSize : SmallPage;
        for (const bool byArea : {false, true}) {
            const auto size = [&](size_t index) { return long(pictures[index].h) * (byArea ? pictures[index].w : 1); };
            std::ranges::sort(members,
                              [&](size_t a, size_t b) { return size(a) != size(b) ? size(a) > size(b) : a < b; });
            Sheets sheets = PackTightly(pictures, members, largest, best.cost);
            if (!sheets.all.empty()) best = std::move(sheets);
        }
        for (Sheet& sheet : best.all) {
            for (size_t i = 0; i < sheet.places.size(); ++i) {
                sheet.places[i].page = int(layout.pages.size());
                layout.places[sheet.page.pictures[i]] = sheet.places[i];
            }
            layout.pages.push_back(std::move(sheet.page));
        }
    }
    return layout;
}

void WritePng(const std::filesystem::path& file, int w, int h, const std::vector<uint8_t>& pixels)
{
    // Filters that are tried out, or a higher level, take much longer and save little.
    constexpr int Level = 5;
    std::unique_ptr<FILE, decltype(&std::fclose)> out(std::fopen(file.c_str(), "wb"), &std::fclose);
    if (!out) throw std::runtime_error(file.string() + ": can't be written");
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    const bool isWritten = [&] {
        if (setjmp(png_jmpbuf(png))) return false;
        png_init_io(png, out.get());
        png_set_compression_level(png, Level);
        png_set_filter(png, 0, PNG_FILTER_SUB);
        png_set_IHDR(png, info, png_uint_32(w), png_uint_32(h), 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                     PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
        png_write_info(png, info);
        for (int y = 0; y < h; ++y)
            png_write_row(png, &pixels[size_t(y) * w * 4]);
        png_write_end(png, info);
        return true;
    }();
    png_destroy_write_struct(&png, &info);
    if (!isWritten || std::fflush(out.get())) throw std::runtime_error(file.string() + ": can't be written");
}

void WriteAtlas(const std::vector<Picture>& pictures, const std::filesystem::path& folder,
                const std::filesystem::path& cache)
{
    const Layout layout = Pack(pictures);
    std::filesystem::create_directories(folder);
    nlohmann::ordered_json atlas;
    atlas["premultiplied"] = true;
    std::vector<std::string> errors(layout.pages.size());
    {
        std::vector<std::jthread> threads;
        for (size_t i = 0; i < layout.pages.size(); ++i) {
            const Page& page = layout.pages[i];
            const std::string name = "atlas-" + std::to_string(i) + ".png";
            atlas["pages"].push_back({{"file", name}, {"width", page.w}, {"height", page.h}});

            std::string content = std::to_string(page.w) + "x" + std::to_string(page.h) + ";";
            for (const size_t index : page.pictures)
                content += std::to_string(pictures[index].key) + "@" + std::to_string(layout.places[index].x) + "," +
                           std::to_string(layout.places[index].y) + ";";
            const std::string key = std::to_string(std::hash<std::string>()(content));
            const std::filesystem::path keyFile = cache / (name + ".key");
            std::string writtenKey;
            std::ifstream(keyFile) >> writtenKey;
            if (writtenKey == key && std::filesystem::exists(folder / name)) continue;
            threads.emplace_back([&, i, name, key, keyFile] {
                try {
                    std::filesystem::remove(keyFile);
                    const Page& page = layout.pages[i];
                    WritePng(folder / name, page.w, page.h, Compose(page, pictures, layout.places));
                    std::ofstream(keyFile) << key;
                } catch (const std::exception& error) {
                    errors[i] = error.what();
                }
            });
        }
    }
    for (const std::string& error : errors)
        if (!error.empty()) throw std::runtime_error(error);
    for (size_t i = layout.pages.size(); std::filesystem::remove(folder / ("atlas-" + std::to_string(i) + ".png")); ++i)
        std::filesystem::remove(cache / ("atlas-" + std::to_string(i) + ".png.key"));

    for (size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        const Place& place = layout.places[i];
        auto& sprite = atlas["sprites"][picture.name];
        sprite = {{"page", place.page},       {"x", place.x},          {"y", place.y},
                  {"w", picture.w},           {"h", picture.h},        {"width", picture.width},
                  {"height", picture.height}, {"pivot", picture.pivot}};
        if (picture.slice != std::array<double, 4>{}) sprite["slice"] = picture.slice;
    }
    std::ofstream out(folder / "atlas.json");
    out << atlas.dump(1) << '\n';
    if (!out) throw std::runtime_error((folder / "atlas.json").string() + ": can't be written");
}

}  // namespace art
