#pragma once
#include <string>
#include <vector>

#include "tools/lands/Palette.h"

namespace lands {

/// The size of a land's picture.
constexpr int Width = 1024, Height = 1822;

struct Point {
    double x = 0, y = 0;
};

/// How large things look that stand at this height of the picture.
double SizeAt(double y);
/// How much of the haze lies before them, 0 to 1.
double DistanceAt(double y);

/// A smooth line through points, from left to right or from top to bottom.
class Course {
public:
    Course() = default;
    explicit Course(std::vector<Point> points) : points(std::move(points)) {}
    bool IsEmpty() const { return points.empty(); }
    /// As SVG path commands after the first point, which is `Start`.
    std::string Curves(double right = 0, double down = 0) const;
    std::string Start(double right = 0, double down = 0) const;
    /// The x of its first point.
    std::string Left() const;
    /// Many points along the line.
    std::vector<Point> Samples() const;
    double MeanY() const;

private:
    std::vector<Point> points;
};

/// What a surface is like at its edge and on it.
enum class Surface { Felt, Smooth, Water };

/// Everything below a line, up to the picture's lower edge.
std::vector<Point> GroundArea(const Course& crest);
std::string DrawGround(const Course& crest, const std::string& colour, Surface surface, Palette& palette);
/// A road or river that widens towards the viewer. `width`: factor.
std::vector<Point> RoadArea(const Course& middle, double width);
std::string DrawRoad(const Course& middle, const std::string& colour, double width, bool isWater, Palette& palette);
/// Half a road's width at this height of the picture.
double RoadHalfWidth(double y);

}  // namespace lands
