/*
 * Writes the pictures of lands and the list of sprites in two steps. AddLand stores what belongs
 * to one land: two JPEGs, a page of movers with its JSON, and a raw thumbnail in the work folder.
 * Finish reads the JSON and the thumbnails back, puts the thumbnails on shared pages and collects
 * each page and sprite in a List, which it writes last. So each number given to Finish must have
 * gone through AddLand before.
 */
#include "tools/lands/Album.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "tools/art/Atlas.h"
#include "tools/lands/Terrain.h"

namespace lands {

namespace {

namespace fs = std::filesystem;

const std::string Folder = "NewMapAssets/";
constexpr int Quality = 88, BlurredQuality = 94;

/// Two episodes share a page, and another for lands that aren't reached yet: the list shows few at a time.
constexpr int PageWidth = 1024, PageHeight = 512, CellsOnPage = 2;
// Two cells side by side take 816 of the 1024 pixels of a page.
constexpr int CellWidth = 408, CellHeight = 470;
/// Of a cell, not shown: filtering mixes its neighbour in.
constexpr int Edge = 2;
/// The part of a land that its thumbnail shows.
constexpr int ShownTop = 330, ShownWidth = 940;
// Keeps the proportions of a cell, so the thumbnail isn't stretched: 940 * 470 / 408 gives 1082,
// rounded down.
constexpr int ShownHeight = ShownWidth * CellHeight / CellWidth;

// Gathers pages and sprites in memory. A sprite names its page by the index that AddPage returned,
// so the page has to be added first, and the order of pages must not change afterwards.
class List {
public:
    int AddPage(const std::string& file, int w, int h)
    {
        pages.push_back({{"file", Folder + file}, {"width", w}, {"height", h}});
        return int(pages.size()) - 1;
    }
    // The place on the page is x, y, w and h; width and height are the size that the sprite counts
    // as. They differ where a picture is stored smaller, as for NewMapGame. A name that comes
    // twice keeps the later entry.
    void AddSprite(const std::string& name, int page, int x, int y, int w, int h, int width, int height,
                   std::array<double, 2> pivot = {0.5, 0.5})
    {
        sprites[Folder + name] = {{"page", page}, {"x", x},         {"y", y},           {"w", w},
                                  {"h", h},       {"width", width}, {"height", height}, {"pivot", pivot}};
    }
    void Write(const std::filesystem::path& file) const
    {
        std::ofstream stream(file);
        stream << nlohmann::ordered_json{{"premultiplied", true}, {"pages", pages}, {"sprites", sprites}}.dump(1)
               << '\n';
        // Flushing here brings a failed write to light while it can still be reported; the
        // stream's destructor would swallow it.
        if (!stream.flush()) throw std::runtime_error(file.string() + ": can't be written");
    }

private:
    nlohmann::ordered_json pages = nlohmann::ordered_json::array(), sprites;
};

/// On one page, side by side.
void AddFlyers(const std::vector<art::Picture>& flyers, const std::filesystem::path& out, List& list)
{
    constexpr int Gap = 2;
    int w = 0, h = 0;
    for (const art::Picture& flyer : flyers) {
        // A gap follows each flyer, also the last one, and the copying below moves on by the same
        // step.
        w += flyer.w + Gap;
        h = std::max(h, flyer.h);
    }
    std::vector<uint8_t> pixels(size_t(w) * h * 4);
    const int page = list.AddPage("Flyers.png", w, h);
    int x = 0;
    for (const art::Picture& flyer : flyers) {
        for (int y = 0; y < flyer.h; ++y)
            std::copy_n(&flyer.pixels[size_t(y) * flyer.w * 4], flyer.w * 4, &pixels[(size_t(y) * w + x) * 4]);
        list.AddSprite(flyer.name, page, x, 0, flyer.w, flyer.h, int(flyer.width), int(flyer.height));
        x += flyer.w + Gap;
    }
    art::WritePng(out / Folder / "Flyers.png", w, h, pixels);
}

fs::path MoversFile(const fs::path& out, const std::string& number)
{
    return out / Folder / ("Movers" + number + ".json");
}

/// What moves in a land, on a page of its own, and a list that tells the game where it belongs and how it moves.
void WriteMovers(const std::vector<Mover>& movers, const std::string& number, const fs::path& out)
{
    constexpr int Widest = 1024, Gap = 2;
    int w = 0, h = 0, x = 0, y = 0, rowHeight = 0;
    std::vector<std::pair<int, int>> places;
    for (const Mover& mover : movers) {
        // Begins a new row when the mover doesn't fit: after one of 600, x is 602, and 602 + 500
        // is over 1024. Testing x > 0 keeps a mover wider than the page from leaving an empty row
        // before it.
        if (x > 0 && x + mover.w > Widest) x = 0, y += rowHeight + Gap, rowHeight = 0;
        places.emplace_back(x, y);
        x += mover.w + Gap;
        rowHeight = std::max(rowHeight, mover.h);
        w = std::max(w, x), h = std::max(h, y + rowHeight);
    }
    // The pixels are copied in a second pass, as the size of the page is known only when all
    // places are.
    nlohmann::ordered_json list{{"width", w}, {"height", h}, {"movers", nlohmann::ordered_json::array()}};
    std::vector<uint8_t> pixels(size_t(w) * h * 4);
    for (size_t i = 0; i < movers.size(); ++i) {
        const Mover& mover = movers[i];
        const auto [left, top] = places[i];
        for (int row = 0; row < mover.h; ++row)
            std::copy_n(&mover.pixels[size_t(row) * mover.w * 4], mover.w * 4,
                        &pixels[(size_t(top + row) * w + left) * 4]);
        // The pivot is the foot as a share of the mover's box, counted from the left and from the
        // bottom. A box at y 100 with height 50 and a foot at 140 gives 1 - 40 / 50 = 0.2.
        list["movers"].push_back(
            {{"motion", mover.motion},
             {"foot", {mover.foot.x, mover.foot.y}},
             {"pivot", {(mover.foot.x - mover.x) / mover.w, 1 - (mover.foot.y - mover.y) / mover.h}},
             {"place", {left, top, mover.w, mover.h}}});
    }
    // Without movers there is no page to write, but the list is written all the same, because
    // AddMovers opens it for each land.
    if (!movers.empty()) art::WritePng(out / Folder / ("Movers" + number + ".png"), w, h, pixels);
    std::ofstream stream(MoversFile(out, number));
    stream << list.dump(1) << '\n';
    if (!stream.flush()) throw std::runtime_error(MoversFile(out, number).string() + ": can't be written");
}

// Sprites are numbered in the order of the list, so Movers001_0 is the first mover in the JSON of
// land 001.
void AddMovers(const std::string& number, const fs::path& out, List& list)
{
    std::ifstream stream(MoversFile(out, number));
    const nlohmann::json movers = nlohmann::json::parse(stream);
    if (movers["movers"].empty()) return;
    const int page = list.AddPage("Movers" + number + ".png", movers["width"], movers["height"]);
    int count = 0;
    for (const nlohmann::json& mover : movers["movers"]) {
        const nlohmann::json& place = mover["place"];
        list.AddSprite("Movers" + number + "_" + std::to_string(count++), page, place[0], place[1], place[2], place[3],
                       place[2], place[3], {mover["pivot"][0], mover["pivot"][1]});
    }
}

}  // namespace

void Album::AddLand(const std::string& number, const Daylight& land) const
{
    std::filesystem::create_directories(out / Folder);
    std::filesystem::create_directories(work);
    land.still.WriteJpeg(out / Folder / ("NewMap" + number + ".jpg"), Quality);
    land.whole.FarOff().WriteJpeg(out / Folder / ("NewMapGame" + number + ".jpg"), BlurredQuality);
    WriteMovers(land.movers, number, out);
    // The thumbnail is cut from the middle of the land and kept as raw pixels, so it is compressed
    // only once, when Finish has put it on its page.
    land.whole.Part((Width - ShownWidth) / 2, ShownTop, ShownWidth, ShownHeight, CellWidth, CellHeight)
        .Write(work / (number + ".rgb"));
}

void Album::Finish(const std::vector<std::string>& numbers, const std::vector<art::Picture>& flyers) const
{
    List list;
    AddFlyers(flyers, out, list);
    struct Thumbnails {
        std::string file;
        int page;
        Photo photo;
    };
    std::map<int, Thumbnails> thumbnails;
    for (const std::string& number : numbers) {
        const auto addWhole = [&](const std::string& name, int w, int h) {
            list.AddSprite(name, list.AddPage(name + ".jpg", w, h), 0, 0, w, h, Width, Height);
        };
        addWhole("NewMap" + number, Width, Height);
        addWhole("NewMapGame" + number, Width / Photo::FarOffShrink, Height / Photo::FarOffShrink);

        AddMovers(number, out, list);

        // Leading zeros don't matter: "007" is episode 7.
        const int episode = std::stoi(number);
        if (episode == 0) continue;  // the league isn't in the list of episodes
        Photo thumbnail(CellWidth, CellHeight);
        thumbnail.Read(work / (number + ".rgb"));
        for (const bool isLocked : {false, true}) {
            // Even groups are open and odd ones locked. Episode 3 gives 2 * (2 / 2) = 2 and,
            // locked, 3, on the pages EpisodeNavigation3 and EpisodeNavigation4. Its x is 0, that
            // of episode 4 is 408.
            const int group = 2 * ((episode - 1) / CellsOnPage) + isLocked;
            // Asked first because AddPage would otherwise enter the page again with each thumbnail
            // that shares it.
            if (!thumbnails.contains(group)) {
                const std::string file = "EpisodeNavigation" + std::to_string(group + 1) + ".jpg";
                thumbnails.insert(
                    {group, {file, list.AddPage(file, PageWidth, PageHeight), Photo(PageWidth, PageHeight)}});
            }
            Thumbnails& shared = thumbnails.at(group);
            const int x = (episode - 1) % CellsOnPage * CellWidth;
            shared.photo.Paste(isLocked ? thumbnail.Faded() : thumbnail, x, 0);
            // The sprite leaves out the edge, 404 by 466 pixels, but still counts as a full cell.
            list.AddSprite("Thumbnail" + number + (isLocked ? "_locked" : ""), shared.page, x + Edge, Edge,
                           CellWidth - 2 * Edge, CellHeight - 2 * Edge, CellWidth, CellHeight);
        }
    }
    for (const auto& [group, shared] : thumbnails)
        shared.photo.WriteJpeg(out / Folder / shared.file, Quality);
    // The list lies beside the folder, not in it, since the names of its pages already begin with
    // the folder.
    list.Write(out / "lands.json");
}

}  // namespace lands
