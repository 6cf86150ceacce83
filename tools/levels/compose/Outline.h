#pragma once
#include <random>
#include <string>
#include <vector>

namespace compose {

/// The source of chance of one level: the same seed gives the same level on every machine.
class Chance {
public:
    explicit Chance(unsigned seed) : numbers(seed) {}
    /// Both ends included.
    int Draw(int from, int to) { return from + int(numbers() % unsigned(to - from + 1)); }
    bool OneIn(int count) { return Draw(1, count) == 1; }
    template <class List>
    auto& OneOf(List& list)
    {
        return list[std::size_t(Draw(0, int(std::size(list)) - 1))];
    }

private:
    std::mt19937 numbers;
};

/// Where a board has cells: a rectangle with parts cut out, the same on the left and on the right.
class Outline {
public:
    static constexpr int Cuts = 16;

    /// `cut` is one of the `Cuts`, 0 for a plain rectangle.
    Outline(int width, int height, int cut);

    int Width() const { return width; }
    int Height() const { return height; }
    /// x from the left, y from the bottom; nothing lies outside.
    bool Has(int x, int y) const
    {
        return x >= 0 && y >= 0 && x < width && y < height && cells[std::size_t(y * width + x)];
    }

private:
    int width, height;
    std::vector<bool> cells;
};

}  // namespace compose
