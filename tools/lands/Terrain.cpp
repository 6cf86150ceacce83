/*
 * Turns a few points into smooth lines and writes ground, water and roads along them as SVG text.
 * A height in the picture gives the size, haze and road width there, so these agree between
 * shapes. Curves writes a line as Bézier commands, while Samples walks the same line as points for
 * the areas. Change one formula and the drawn edge no longer meets its area. Apart from IsEmpty
 * and Curves, what works on a Course needs at least one point in it.
 */
#include "tools/lands/Terrain.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace lands {

namespace {

// Stroke is inherited in SVG, so without this a fill would take on the outline of a group around
// it.
constexpr const char* NoRim = " stroke='none'";

/// A number between 0 and 1 that looks like chance and is always the same for the same `n`.
double Chance(int n)
{
    // The large factor leaves only the far decimals of the sine to count, so neighbouring n give
    // unrelated results. Subtracting the floor keeps negative waves within 0 to 1 too.
    const double wave = std::sin(n * 127.1 + 11.7) * 43758.5453;
    return wave - std::floor(wave);
}

/// Light that lies on water, in strokes that grow towards the viewer.
std::string DrawGlints(double top, Palette& palette)
{
    std::ostringstream out;
    out << "<g stroke-linecap='round' stroke-opacity='0.45' stroke='" << palette.Hex("foam", 0) << "'>";
    // The water's height seeds the strokes, so the same land is drawn the same way each time. Each
    // use must step n, or two measures would vary together.
    int n = int(top);
    // Rows move apart as they come nearer: the step is 36 at y = 1030, where SizeAt is 1, and 16.5
    // where it is at its least, 0.25.
    for (double y = top + 16; y < Height; y += 10 + 26 * SizeAt(y))
        for (double x = -80 + 200 * Chance(++n); x < Width;) {
            const double length = (24 + 60 * Chance(++n)) * (0.3 + SizeAt(y));
            out << "<path stroke-width='" << 2 + 3 * SizeAt(y) << "' d='M" << x << " " << y + 8 * Chance(++n) << "h"
                << length << "'/>";
            x += length + 120 + 420 * Chance(++n);
        }
    out << "</g>";
    return out.str();
}

}  // namespace

double SizeAt(double y)
{
    // Size 1 is at y = 1030. Above y = 707.5 it stays at 0.25, so that far things never vanish or
    // turn negative.
    return std::max(0.25, (y - 600) / 430);
}

double DistanceAt(double y)
{
    // No haze from y = 1020 downwards, and 0.75 from y = 600 upwards. Halfway, at 810, it is 0.75
    // * 0.5^1.5, about 0.27.
    return 0.75 * std::pow(std::clamp((1020 - y) / 420, 0.0, 1.0), 1.5);
}

double RoadHalfWidth(double y)
{
    // 26 down to y = 890, then a fifth of a pixel more for each pixel: 126 at y = 1390.
    return 26 + std::max(0.0, y - 890) * 0.2;
}

std::string Course::Start(double right, double down) const
{
    std::ostringstream out;
    out << points.front().x + right << " " << points.front().y + down;
    return out.str();
}

std::string Course::Left() const
{
    return std::to_string(points.front().x);
}

std::string Course::Curves(double right, double down) const
{
    std::ostringstream out;
    // Past the last point the last one is repeated, so the final piece needs no case of its own.
    // The first piece does the same with the first point.
    const auto at = [&](size_t i) { return points[std::min(i, points.size() - 1)]; };
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Point before = at(i ? i - 1 : 0), from = at(i), to = at(i + 1), after = at(i + 2);
        // Each control point lies a sixth of the way between its point's two neighbours, so pieces
        // meet without a corner. For x = 0, 60, 120 the first piece gets controls at 10 and 40.
        out << " C" << from.x + (to.x - before.x) / 6 + right << " " << from.y + (to.y - before.y) / 6 + down << " "
            << to.x - (after.x - from.x) / 6 + right << " " << to.y - (after.y - from.y) / 6 + down << " "
            << to.x + right << " " << to.y + down;
    }
    return out.str();
}

std::vector<Point> Course::Samples() const
{
    constexpr double Apart = 14;
    std::vector<Point> samples;
    const auto at = [&](size_t i) { return points[std::min(i, points.size() - 1)]; };
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Point a = at(i ? i - 1 : 0), b = at(i), c = at(i + 1), d = at(i + 2);
        // Steps follow the straight distance between two points: 60 pixels make 5 steps of about
        // 12. The 1 keeps points that coincide from dividing by zero.
        const int steps = 1 + int(std::hypot(c.x - b.x, c.y - b.y) / Apart);
        for (int step = 0; step < steps; ++step) {
            const double t = double(step) / steps;
            const auto along = [t](double a, double b, double c, double d) {
                // The Catmull-Rom form of the Béziers in Curves: b at t = 0 and c at t = 1. Since
                // t stops short of 1, no joint appears twice, and the last point is added after
                // the loop.
                return b + t * ((c - a) + t * ((2 * a - 5 * b + 4 * c - d) + t * (3 * b - a - 3 * c + d))) / 2;
            };
            samples.push_back({along(a.x, b.x, c.x, d.x), along(a.y, b.y, c.y, d.y)});
        }
    }
    samples.push_back(points.back());
    return samples;
}

double Course::MeanY() const
{
    double sum = 0;
    for (const Point& point : points)
        sum += point.y;
    return sum / double(points.size());
}

std::vector<Point> GroundArea(const Course& crest)
{
    // The lower corners lie 20 pixels below the picture, so no bottom edge shows.
    std::vector<Point> area = crest.Samples();
    const double left = area.front().x;
    area.push_back({area.back().x, Height + 20});
    area.push_back({left, Height + 20});
    return area;
}

std::string DrawGround(const Course& crest, const std::string& colour, Surface surface, Palette& palette)
{
    const double y = crest.MeanY(), distance = DistanceAt(y), size = SizeAt(y);
    // The height and the hazy colour make the id, so grounds that differ in either refer to their
    // own gradient. The colour's first character is left out.
    const std::string id = "ground" + std::to_string(int(y)) + palette.Hex(colour, distance).substr(1);
    const auto below = [&](double down) {
        return " d='M" + crest.Start(0, down) + crest.Curves(0, down) + " V1840 H" + crest.Left() + "Z'";
    };
    const auto line = [&](double down) { return " d='M" + crest.Start(0, down) + crest.Curves(0, down) + "'"; };

    std::ostringstream out;
    out << "<linearGradient id='" << id << "' gradientUnits='userSpaceOnUse' x1='0' x2='0' y1='" << y - 60 << "' y2='"
        << y + 320 + 200 * size << "'><stop offset='0' stop-color='" << palette.Hex(colour + ".light", distance)
        << "'/><stop offset='0.3' stop-color='" << palette.Hex(colour, distance) << "'/><stop offset='1' stop-color='"
        << palette.Hex(colour + (surface == Surface::Water ? ".shade" : ".deep"), distance * 0.6)
        << "'/></linearGradient>";
    // Painted before the ground, which hides all of it but a faint strip up to 13 pixels high
    // above the crest.
    if (surface != Surface::Water)
        out << "<path" << below(-13 * std::min(size, 1.0)) << NoRim << " fill-opacity='0.16' fill='"
            << palette.Hex(colour + ".rim", distance) << "'/>";
    out << "<path" << below(0) << NoRim << " fill='url(#" << id << ")'/>";
    out << "<path" << line(3) << " fill='none' stroke-opacity='0.5' stroke-width='" << 4 + 2 * size << "' stroke='"
        << palette.Hex(surface == Surface::Water ? "foam" : colour + ".pale", distance) << "'/>";
    // A dashed seam that follows the crest: at size 1 it runs 25 pixels below, with dashes of 19
    // and gaps of 15.
    if (surface == Surface::Felt)
        out << "<path" << line(16 + 9 * size)
            << " fill='none' stroke-linecap='round' stroke-opacity='0.75' stroke-width='" << 3.5 + 2.5 * size
            << "' stroke-dasharray='" << 10 + 9 * size << " " << 8 + 7 * size << "' stroke='"
            << palette.Hex(colour + ".pale", distance) << "'/>";
    if (surface == Surface::Water) out << DrawGlints(y, palette);
    return out.str() + "\n";
}

std::vector<Point> RoadArea(const Course& middle, double width)
{
    // The left edge runs from the first sample to the last and the right edge back again, which
    // closes the outline without crossing. DrawRoad splits it in the middle and relies on this
    // order.
    const std::vector<Point> samples = middle.Samples();
    std::vector<Point> area;
    for (const Point& point : samples)
        area.push_back({point.x - RoadHalfWidth(point.y) * width, point.y});
    for (auto point = samples.rbegin(); point != samples.rend(); ++point)
        area.push_back({point->x + RoadHalfWidth(point->y) * width, point->y});
    return area;
}

std::string DrawRoad(const Course& middle, const std::string& colour, double width, bool isWater, Palette& palette)
{
    const std::vector<Point> edges = RoadArea(middle, width);
    const auto half = edges.begin() + std::ptrdiff_t(edges.size() / 2);
    // The second half is turned round, so left[i] and right[i] are the two edges at the same
    // height.
    const std::vector<Point> left(edges.begin(), half), right(edges.rbegin(), std::make_reverse_iterator(half));
    const auto line = [](const std::vector<Point>& points, double dx) {
        std::ostringstream out;
        for (size_t i = 0; i < points.size(); ++i)
            out << (i ? "L" : "M") << points[i].x + dx * SizeAt(points[i].y) << " " << points[i].y;
        return out.str();
    };
    std::ostringstream area, out;
    area << line(left, 0);
    for (auto point = right.rbegin(); point != right.rend(); ++point)
        area << "L" << point->x << " " << point->y;
    const std::string deep = palette.Hex(colour + ".deep", 0),
                      light = palette.Hex(isWater ? "foam" : colour + ".pale", 0);
    // The outline is painted beneath the fill, so only the outer half of its 5 pixels shows.
    out << "<path transform='translate(9 9)' fill-opacity='0.15' fill='" << palette.Hex("shadow", 0) << "' d='"
        << area.str() << "Z'/><path paint-order='stroke' stroke-linejoin='round' stroke-width='5' stroke='" << deep
        << "' fill='" << palette.Hex(colour, 0) << "' d='" << area.str() << "Z'/>";
    out << "<g fill='none' stroke-linecap='round'><path stroke-width='9' stroke-opacity='0.7' stroke='" << deep
        << "' d='" << line(right, -3) << "'/><path stroke-width='6' stroke-opacity='0.85' stroke='" << light
        << "' stroke-dasharray='" << (isWater ? "60 26" : "20 18") << "' d='" << line(left, 10) << "'/></g>";

    // Pebbles, or the current.
    int n = int(width * 100);
    out << "<g stroke-linecap='round' stroke-opacity='0.7' fill-opacity='0.6' fill='" << deep << "' stroke='"
        << (isWater ? light : "none") << "'>";
    for (size_t i = 3; i < left.size(); i += 3) {
        const double size = SizeAt(left[i].y);
        // Between 22 and 82 percent of the way across, which keeps the marks off the edge lines.
        const double x = left[i].x + (0.22 + 0.6 * Chance(++n)) * (right[i].x - left[i].x);
        if (isWater)
            out << "<path stroke-width='" << 2 + 2 * size << "' d='M" << x << " " << left[i].y << "q" << 10 * size
                << " " << -7 * size << " " << 22 * size << " 0'/>";
        else
            out << "<ellipse cx='" << x << "' cy='" << left[i].y << "' rx='" << 10 * size << "' ry='" << 4.2 * size
                << "'/>";
    }
    out << "</g>\n";
    return out.str();
}

}  // namespace lands
