/*
 * Turns SVG texts into pixel buffers on several threads and keeps the results on disk for the next
 * run. Render starts workers that take indices from one shared counter; a worker writes only to
 * the slots it took, so the error text alone needs a lock. A picture is loaded when its stored key
 * matches its text, scale and renderer version, otherwise Draw makes it and the cache files are
 * replaced.
 */
#include "Picture.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <fstream>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Parts.h"

namespace art {
namespace {

/// Part of every picture's key: raise it when the same text gives other pixels.
constexpr const char* RendererVersion = "2";

/// The value of an attribute of the root element, "" without it.
std::string RootAttribute(const std::string& svg, const std::string& name)
{
    const size_t root = svg.find("<svg");
    // The leading space keeps a longer attribute that merely ends in this name from matching.
    const size_t at = svg.find(" " + name + "=\"", root);
    // A match beyond the first '>' belongs to an element inside the root, so it counts as absent.
    if (root == std::string::npos || at == std::string::npos || at > svg.find('>', root)) return "";
    // Skips the space, the name, the equals sign and the opening quote: 10 + 3 = 13 characters for
    // data-scale.
    const size_t begin = at + name.size() + 3;
    return svg.substr(begin, svg.find('"', begin) - begin);
}

// Without the attribute the numbers stay as they are, so the caller's values serve as defaults.
// Too few numbers throw; what follows the last one needed is ignored.
template <size_t N>
void ReadNumbers(const std::string& svg, const std::string& attribute, std::array<double, N>& numbers)
{
    const std::string text = RootAttribute(svg, attribute);
    if (text.empty()) return;
    std::istringstream in(text);
    for (double& number : numbers)
        if (!(in >> number)) throw std::runtime_error(attribute + " needs " + std::to_string(N) + " numbers");
}

/// The fixed-size fields of a picture as they stand in a cache file, before its pixels.
struct CacheHeader {
    // The struct goes to disk as raw memory. Changing a field's type or place makes older files
    // unreadable, so RendererVersion has to rise with it.
    int w, h;
    double width, height;
    std::array<double, 2> pivot;
    std::array<double, 4> slice;
};

// False for a missing file as well as for one that ends too early; Render then draws the picture.
bool ReadCache(const std::filesystem::path& file, Picture& picture)
{
    std::ifstream in(file, std::ios::binary);
    CacheHeader head;
    if (!in.read(reinterpret_cast<char*>(&head), sizeof head)) return false;
    picture.w = head.w, picture.h = head.h, picture.width = head.width, picture.height = head.height;
    picture.pivot = head.pivot, picture.slice = head.slice;
    picture.pixels.resize(size_t(head.w) * head.h * 4);
    return bool(in.read(reinterpret_cast<char*>(picture.pixels.data()), std::streamsize(picture.pixels.size())));
}

// Closing flushes the last bytes, so the check after it covers the whole file, and only a complete
// one is renamed to the final name.
void WriteCache(const std::filesystem::path& file, const Picture& picture)
{
    const CacheHeader head{picture.w, picture.h, picture.width, picture.height, picture.pivot, picture.slice};
    const std::filesystem::path unfinished = file.string() + ".new";
    std::ofstream out(unfinished, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&head), sizeof head);
    out.write(reinterpret_cast<const char*>(picture.pixels.data()), std::streamsize(picture.pixels.size()));
    out.close();
    if (out) std::filesystem::rename(unfinished, file);
}

}  // namespace

void Draw(const std::string& svg, double scale, Picture& picture)
{
    const Drawing drawing(svg);
    picture.width = drawing.Width(), picture.height = drawing.Height();
    // A picture of 1000 by 400 design pixels exceeds LargePicture and starts from scale 1;
    // data-scale overrides either choice.
    std::array<double, 1> ownScale{std::max(picture.width, picture.height) > LargePicture ? 1.0 : scale};
    ReadNumbers(svg, "data-scale", ownScale);
    ReadNumbers(svg, "data-pivot", picture.pivot);
    ReadNumbers(svg, "data-slice", picture.slice);
    // Rounds up so that no edge is cut off: 33 * 1.25 = 41.25 gives 42. The small subtraction
    // absorbs floating-point error, as 100 * 1.1 comes out slightly above 110 and would otherwise
    // give 111.
    picture.w = static_cast<int>(std::ceil(picture.width * ownScale[0] - 0.001));
    picture.h = static_cast<int>(std::ceil(picture.height * ownScale[0] - 0.001));

    std::array<double, 1> light{0};
    ReadNumbers(svg, "data-light", light);
    picture.pixels = light[0] > 0 ? DrawLit(svg, picture.w, picture.h, light[0]) : drawing.Draw(picture.w, picture.h);
}

std::vector<Picture> Render(const std::vector<Source>& sources, double scale, const std::filesystem::path& cache)
{
    std::filesystem::create_directories(cache);
    std::vector<Picture> pictures(sources.size());
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    std::string errors;
    const auto work = [&] {
        // The atomic increment hands out each index once; a worker ends when its index reaches the
        // number of sources.
        for (size_t i; (i = next++) < sources.size();) {
            Picture& picture = pictures[i];
            picture.name = sources[i].name;
            picture.key = std::hash<std::string>()(sources[i].svg + std::to_string(scale) + RendererVersion);
            // The name keeps two pictures with the same text apart, which would be written at the same time.
            std::string name = picture.name;
            // Turns "items/cube_yellow" into "items-cube_yellow", so the cache needs no
            // subfolders.
            std::replace(name.begin(), name.end(), '/', '-');
            const std::filesystem::path file = cache / (name + ".pixels");
            const std::filesystem::path keyFile = cache / (name + ".key");
            const std::string key = std::to_string(picture.key);
            std::string cachedKey;
            // Without a key file this stays empty, which equals no number, so the picture is
            // drawn.
            std::ifstream(keyFile) >> cachedKey;
            if (cachedKey == key && ReadCache(file, picture)) continue;
            try {
                Draw(sources[i].svg, scale, picture);
                // The old key goes before the pixels change and the new one comes after them. A
                // run stopped in between leaves no key, and the picture is drawn again.
                std::filesystem::remove(keyFile);
                WriteCache(file, picture);
                std::ofstream(keyFile) << key;
            } catch (const std::exception& error) {
                // Errors are gathered instead of ending the worker, so one run reports all broken
                // sources.
                std::scoped_lock lock(mutex);
                errors += sources[i].file.string() + " (" + sources[i].name + "): " + error.what() + "\n";
            }
        }
    };
    {
        // Leaving this block joins the threads; only then are the errors and pictures complete and
        // free to read without the lock.
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back(work);
    }
    if (!errors.empty()) throw std::runtime_error(errors);
    return pictures;
}

}  // namespace art
