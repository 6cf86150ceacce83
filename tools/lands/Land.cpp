/*
 * Composes lands and flyers from text files with one command per line. ComposeLand has a Composer
 * read the common colours and then the land; Do sends each line to a method that adds SVG and, for
 * what is drawn, a layer of the scene. The order of lines matters: later ones are drawn over
 * earlier ones, and scattering heeds the ground, road and things that came before. Picture closes
 * the SVG and gives the scene away. Flyers are drawn without sky or layers, each by a Composer of
 * its own.
 */
#include "tools/lands/Land.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <random>
#include <sstream>
#include <stdexcept>

#include "tools/lands/Kit.h"
#include "tools/lands/Palette.h"
#include "tools/lands/Terrain.h"

namespace lands {

namespace {

namespace fs = std::filesystem;

/// The words of one line.
class Words {
public:
    explicit Words(const std::string& line) : in(line) {}

    // The argument completes the message, as in "needs a width"; ReadLines puts file and line
    // before it.
    std::string Next(const char* what)
    {
        std::string word;
        if (!(in >> word)) throw std::runtime_error(std::string("needs ") + what);
        return word;
    }
    double Number(const char* what) { return ToNumber(Next(what)); }
    // Skips white space first, so blanks at the end of a line don't count as another word.
    bool HasMore() { return !(in >> std::ws).eof(); }
    /// "640,210"
    Point NextPoint()
    {
        const std::string word = Next("a place: X,Y");
        // Only the first comma divides: "1,2,3" fails because "2,3" is no number.
        const size_t comma = word.find(',');
        if (comma == std::string::npos) throw std::runtime_error("'" + word + "' is no place: write X,Y");
        return {ToNumber(word.substr(0, comma)), ToNumber(word.substr(comma + 1))};
    }
    std::vector<Point> Points()
    {
        std::vector<Point> points;
        // Takes all that is left of the line, so whatever else a command needs has to be read
        // before.
        while (HasMore())
            points.push_back(NextPoint());
        if (points.size() < 2) throw std::runtime_error("needs at least two places: X,Y X,Y");
        return points;
    }

private:
    static double ToNumber(const std::string& word)
    {
        size_t used = 0;
        double number = 0;
        try {
            number = std::stod(word, &used);
        } catch (const std::exception&) {
        }
        // Nothing used means that stod threw. The length is compared because stod stops quietly at
        // the first strange character: of "12px" it uses 2 of 4.
        if (!used || used != word.size()) throw std::runtime_error("'" + word + "' is no number");
        return number;
    }

    std::istringstream in;
};

/// How a thing stands: its size, mirrored or not, and its own colours.
struct Manner {
    double size = 1;
    bool isMirrored = false;
    Aliases colours;

    static Manner Read(Words& words)
    {
        Manner manner;
        // The words may come in any order: "0.8 flip a=red" is size 0.8, mirrored, with a standing
        // for red. A word that is neither flip nor has an equals sign must be a number.
        while (words.HasMore()) {
            const std::string word = words.Next("");
            const size_t equals = word.find('=');
            if (word == "flip")
                manner.isMirrored = true;
            else if (equals != std::string::npos)
                manner.colours[word.substr(0, equals)] = word.substr(equals + 1);
            else
                manner.size = Words(word).Number("a size");
        }
        return manner;
    }
};

/// An error that names its file and line.
struct LineError : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Calls `read` with each line that isn't empty or a comment.
void ReadLines(const fs::path& file, const std::function<void(const std::string& line)>& read)
{
    std::ifstream in(file);
    if (!in) throw std::runtime_error(file.string() + ": can't be read");
    std::string line;
    for (int number = 1; std::getline(in, line); ++number) {
        // A comment needs the blank after its mark; a line that begins with "#x" is read as a
        // command.
        if (line.empty() || line.starts_with("# ")) continue;
        try {
            read(line);
        } catch (const LineError&) {  // of a file that this line reads
            // Caught before its base class, so an error in a mood keeps the file and line where it
            // arose instead of getting those of the land in front.
            throw;
        } catch (const std::runtime_error& error) {
            throw LineError(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}

std::string Svg(double width, double height, const std::string& definitions, const std::string& content)
{
    std::ostringstream out;
    // The outer group hands its stroke settings down to everything that doesn't set its own.
    out << "<svg xmlns='http://www.w3.org/2000/svg' width='" << width << "' height='" << height << "'><defs>"
        << definitions << "</defs><g stroke-linejoin='round' stroke-width='4'>" << content << "</g></svg>";
    return out.str();
}

/// Meadows, also in autumn, but neither snow nor sand.
bool IsGreen(const Colour& colour)
{
    // A meadow of 0.5, 0.7, 0.3 passes both tests. Snow of 0.9, 0.95, 1 has too much blue, and
    // sand of 0.9, 0.75, 0.5 too little green, as 0.87 * 0.9 is 0.783.
    return colour.g > 0.87 * colour.r && colour.b < 0.75 * colour.g;
}

// Holds the state of one picture: the SVG so far, the scene and what scattered things must avoid.
// It all grows from line to line, so each picture needs a new Composer, and Picture is the last
// call, as it moves the scene out.
class Composer {
public:
    explicit Composer(const fs::path& folder) : folder(folder), kit(folder / "kit") {}

    void Read(const fs::path& file)
    {
        ReadLines(file, [this](const std::string& line) { Do(line); });
    }

    Scene Picture()
    {
        // Closes the group of the last layer; Begin closes the ones before it.
        if (!scene.layers.empty()) drawn += "</g>";
        scene.svg = Svg(Width, Height, palette.Gradients(), drawn);
        // Taken at the end, so a haze set anywhere in the file holds for the whole land.
        scene.haze = palette.haze;
        return std::move(scene);
    }

    /// "butterfly 84 70 42,42 a=red"
    Flyer Alone(const std::string& line)
    {
        Words words(line);
        const std::string thing = words.Next("a thing");
        const double width = words.Number("a width"), height = words.Number("a height");
        const Point origin = words.NextPoint();
        const Manner manner = Manner::Read(words);
        // Distance 0 gives the flyer the colours of what is near.
        Stamp(thing, origin, manner.size, manner, 0);
        return {thing, Svg(width, height, palette.Gradients(), drawn)};
    }

private:
    void Do(const std::string& line)
    {
        Words words(line);
        const std::string what = words.Next("a word");
        // A mood goes through the same Do, so it may hold any command, and its lines work as if
        // they stood here.
        if (what == "mood") return Read(folder / "moods" / (words.Next("a mood") + ".txt"));
        if (what == "colour") return NameColour(words);
        if (what == "light") return void(palette.light = Colour::Parse(words.Next("a colour")));
        if (what == "haze") return void(palette.haze = Colour::Parse(words.Next("a colour")));
        // The sky is drawn with the first command that isn't handled above. Its colours have to be
        // named before that; later changes no longer reach it.
        if (drawn.empty()) DrawSky();
        if (what == "hang") return Hang(words);
        if (what == "landmark") return PutLandmark(words);
        if (what == "put") return Put(words);
        if (what == "scatter") return Scatter(words, line);
        if (what == "road" || what == "river") return LayRoad(words, what == "river");
        if (what == "ground") return Lay(words, Surface::Felt);
        if (what == "smooth") return Lay(words, Surface::Smooth);
        if (what == "water") return Lay(words, Surface::Water);
        throw std::runtime_error("'" + what + "' is unknown");
    }

    void NameColour(Words& words)
    {
        const std::string name = words.Next("a name"), colour = words.Next("a colour");
        const bool isLit = words.HasMore() && words.Next("") == "lit";
        palette.Name(name, Colour::Parse(colour), isLit);
    }

    void DrawSky()
    {
        std::ostringstream out;
        out << "<linearGradient id='sky' x1='0' y1='0' x2='0' y2='1'><stop offset='0' stop-color='"
            << palette.Hex("sky_top", 0) << "'/><stop offset='0.55' stop-color='" << palette.Hex("sky_middle", 0)
            << "'/><stop offset='1' stop-color='" << palette.Hex("sky_low", 0)
            << "'/></linearGradient><rect fill='url(#sky)' stroke='none' width='1024' height='1000'/>\n";
        drawn = out.str();
    }

    /// What is drawn from now on belongs to a layer of its own.
    Layer& Begin(Layer::Kind kind)
    {
        // At most one layer group is open at a time. The id is the layer's index plus one, and the
        // drawing finds the layer by it later.
        if (!scene.layers.empty()) drawn += "</g>";
        Layer& layer = scene.layers.emplace_back();
        layer.kind = kind;
        layer.id = "layer" + std::to_string(scene.layers.size());
        drawn += "<g id='" + layer.id + "'>";
        return layer;
    }

    void Stamp(const std::string& thing, Point at, double size, const Manner& manner, double distance)
    {
        std::ostringstream out;
        // Drawn first, so the shadow lies under the thing. One of 50 is moved 6 to the right, 56
        // to each side and 10 up and down.
        if (const double shadow = kit.Shadow(thing) * size; shadow > 0)
            out << "<ellipse stroke='none' fill-opacity='0.22' cx='" << at.x + shadow * 0.12 << "' cy='" << at.y
                << "' rx='" << shadow * 1.12 << "' ry='" << shadow * 0.2 << "' fill='"
                << palette.Hex("shadow", distance) << "'/>";
        // A negative horizontal scale mirrors the thing about its origin, so its foot stays in
        // place.
        out << "<g transform='translate(" << at.x << " " << at.y << ") scale(" << (manner.isMirrored ? -size : size)
            << " " << size << ")'>" << kit.Draw(thing, manner.colours, distance, palette) << "</g>\n";
        drawn += out.str();
    }

    /// In the sky, as large as it is drawn.
    void Hang(Words& words)
    {
        const std::string thing = words.Next("a thing");
        const Point at = words.NextPoint();
        const Manner manner = Manner::Read(words);
        if (thing == "sun" || thing == "moon") {
            // The last sun or moon hung decides where the light and the rays come from.
            scene.sun = at;
            scene.rays = thing == "sun" ? 0.2 : 0.12;
        }
        Begin(Layer::Kind::Sky).foot = at;
        Stamp(thing, at, manner.size, manner, 0);
    }

    /// As large as it is drawn, and clearer than what stands around it.
    void PutLandmark(Words& words)
    {
        const std::string thing = words.Next("a thing");
        const Point at = words.NextPoint();
        const Manner manner = Manner::Read(words);
        // Heights grow downwards, so of several landmarks the nearest one counts.
        scene.landmark = std::max(scene.landmark, at.y);
        Begin(Layer::Kind::Thing).foot = at;
        // A quarter of the real distance makes the palette treat it as much nearer than its
        // surroundings.
        Stamp(thing, at, manner.size, manner, DistanceAt(at.y) * 0.25);
    }

    /// On the ground, smaller when farther away.
    void Put(Words& words)
    {
        const std::string thing = words.Next("a thing");
        const Point at = words.NextPoint();
        const Manner manner = Manner::Read(words);
        const double size = manner.size * SizeAt(at.y);
        Begin(Layer::Kind::Thing).foot = at;
        Stamp(thing, at, size, manner, DistanceAt(at.y));
        // Only what is put is entered here. Scattered things don't keep away from landmarks or
        // from those of an earlier scatter line.
        standing.push_back({at, kit.Shadow(thing) * size});
    }

    /// Things at places taken by chance: on the ground, beside the road, apart from each other and from what was put.
    /// The game's button and visitors stand on a band that stays empty.
    void Scatter(Words& words, const std::string& line)
    {
        std::vector<std::string> things;
        std::istringstream names(words.Next("things"));
        // A name may be repeated to make it more frequent: of "tree,tree,bush", two in three are
        // trees on average.
        for (std::string name; std::getline(names, name, ',');)
            things.push_back(name);
        const int count = int(words.Number("how many"));
        const Point from = words.NextPoint(), to = words.NextPoint();
        const Manner manner = Manner::Read(words);

        // The seed is a hash of the whole line (FNV-1a), so the same line gives the same places on
        // each run, and changing a single character deals them anew.
        uint32_t seed = 2166136261;
        for (const char c : line)
            seed = (seed ^ uint8_t(c)) * 16777619;
        std::mt19937 chance(seed);
        const auto between = [&chance](double low, double high) {
            // Divided by hand because the standard distributions may give other numbers with
            // another library. The result is at least low and stays below high.
            return low + (high - low) * chance() / 4294967296.0;
        };
        std::vector<Point> places;
        // At most 40 tries for each thing wanted: a crowded region ends with fewer things instead
        // of looping for ever.
        for (int tries = 0; int(places.size()) < count && tries < count * 40; ++tries) {
            // Braces are evaluated from left to right, so x always takes the first number and y
            // the second.
            const Point place{between(from.x, to.x), between(from.y, to.y)};
            const double room = 34 * SizeAt(place.y) * manner.size;
            // Height counts double, as the ground is seen at a slant: with a room of 34, things
            // one above the other need only 17 between them.
            if (IsFree(place, room) && std::ranges::none_of(places, [&](const Point& other) {
                    return std::hypot(other.x - place.x, (other.y - place.y) * 2) < room;
                }))
                places.push_back(place);
        }
        // From far to near, so that nearer things are drawn over those behind them.
        std::ranges::sort(places, {}, &Point::y);
        Begin(Layer::Kind::Sprinkle).foot = to;
        for (const Point& place : places) {
            Manner own = manner;
            // Each thing draws its numbers in a fixed order: mirroring, size, kind. One more draw
            // here would change all things after it.
            own.isMirrored = chance() % 2;
            const double size = manner.size * SizeAt(place.y) * between(0.8, 1.2);
            Stamp(things[chance() % things.size()], place, size, own, DistanceAt(place.y));
        }
    }

    // Tells whether a thing that needs this much room may stand here. It knows only the latest
    // ground and road, but all things put so far, so a scatter line belongs after them.
    bool IsFree(const Point& place, double room) const
    {
        if (place.y > BandTop && place.y < BandEnd) return false;
        // Samples of the crest within 30 to either side are compared. With a room of 34, the place
        // must lie at least 23.8 below them, or the thing would stand on the edge or in the air.
        for (const Point& crest : ground)
            if (std::abs(crest.x - place.x) < 30 && place.y < crest.y + room * 0.7) return false;
        // The road is tested at about the same height only, since its width changes with the
        // distance.
        for (const Point& middle : road)
            if (std::abs(middle.y - place.y) < 24 &&
                std::abs(middle.x - place.x) < RoadHalfWidth(place.y) * roadWidth + room * 0.6)
                return false;
        // The closed region reaches farther up than down, because what stands behind a thing would
        // be hidden by it. For one of half width 20 at 800 and a room of 34, it goes from 740 to
        // 834, and 33.6 to each side.
        return std::ranges::none_of(standing, [&](const Standing& thing) {
            return std::abs(thing.at.x - place.x) < thing.halfWidth + room * 0.4 &&
                   place.y > thing.at.y - 3 * thing.halfWidth && place.y < thing.at.y + room;
        });
    }

    static constexpr double BandTop = 1440, BandEnd = 1710;

    void Lay(Words& words, Surface surface)
    {
        const std::string colour = words.Next("a colour");
        const Course crest(words.Points());
        // Replaces the crest before it, while the road stays until another one is laid.
        ground = crest.Samples();
        // Decided by the colour as it is nearby. Water and smooth ground never count as grass,
        // however green they are.
        const bool isGrass = surface == Surface::Felt && IsGreen(Colour::Parse(palette.Hex(colour, 0)));
        Begin(surface == Surface::Water ? Layer::Kind::Water
              : isGrass                 ? Layer::Kind::Grass
                                        : Layer::Kind::Ground)
            .area = GroundArea(crest);
        // The horizon is the highest point of all grounds so far, and the haze is strongest there.
        for (const Point& point : ground)
            scene.horizon = std::min(scene.horizon, point.y);
        drawn += DrawGround(crest, colour, surface, palette);
    }

    void LayRoad(Words& words, bool isWater)
    {
        const std::string colour = words.Next("a colour");
        // Kept for IsFree, which widens or narrows the road by it.
        roadWidth = words.Number("a width, 1 is usual");
        const Course middle(words.Points());
        road = middle.Samples();
        Begin(isWater ? Layer::Kind::Water : Layer::Kind::Ground).area = RoadArea(middle, roadWidth);
        drawn += DrawRoad(middle, colour, roadWidth, isWater, palette);
    }

    // A thing on the ground and half the width of its shadow; one without a shadow has 0 and is
    // kept clear only by the room of the newcomer.
    struct Standing {
        Point at;
        double halfWidth;
    };

    fs::path folder;
    Palette palette;
    Kit kit;
    std::string drawn;
    Scene scene;
    std::vector<Point> ground, road;  // the latest
    std::vector<Standing> standing;
    double roadWidth = 1;
};

}  // namespace

Scene ComposeLand(const fs::path& file)
{
    Composer composer(file.parent_path());
    // Read first, because the lines of the land use these colours by name.
    composer.Read(file.parent_path() / "colours.txt");
    composer.Read(file);
    return composer.Picture();
}

std::vector<Flyer> ComposeFlyers(const fs::path& file)
{
    std::vector<Flyer> flyers;
    ReadLines(file, [&](const std::string& line) {
        // Starts afresh for each line; a shared Composer would draw the earlier flyers into the
        // later ones.
        Composer composer(file.parent_path());
        composer.Read(file.parent_path() / "colours.txt");
        flyers.push_back(composer.Alone(line));
    });
    return flyers;
}

}  // namespace lands
