/*
 * Turns a scene into its lit pictures. The elements are changed first, by taking out the movers
 * and marking parts, and only then become the drawing. Going through the layers from back to front
 * fills the plan, the light and the long shadows; the pixels are then drawn, lit and given to
 * Finish for shadows, haze and rays. Last, the two photos go separate ways: tufts on one, movers
 * on the other.
 */
#include "tools/lands/Daylight.h"

#include <algorithm>

#include "tools/lands/Air.h"
#include "tools/lands/Plan.h"

namespace lands {

namespace {

/// Shadows on the ground, the air, and the rays of the sun.
void Finish(const Scene& scene, const Plan& plan, const LongShadows& shadows, art::Pixels& pixels)
{
    // What has a colour keeps it in the shade; snow turns blue.
    constexpr float Shadow = 0.5f, Darker = 0.66f, Coloured = 0.45f, OnSnow[] = {0.48f, 0.6f, 0.95f};
    const Rays rays(scene);
    const Air air(scene);
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x) {
            const size_t pixel = size_t(y) * Width + x;
            uint8_t* bytes = &pixels[pixel * 4];
            float colour[] = {float(bytes[0]), float(bytes[1]), float(bytes[2])};
            // Both masks go to 255, so where both are full the shade is 0.5.
            const float shade = Shadow * float(plan.ground[pixel]) * float(shadows.At(x, y)) / (255 * 255);
            // Black is left out because the division by the brightest channel needs it above 0.
            if (shade > 0.002f && colour[0] + colour[1] + colour[2] > 0) {
                const auto [least, most] = std::minmax({colour[0], colour[1], colour[2]});
                // 1 for grey, 0 for strong colours: for 200, 180, 160 it is 1 - 0.2 / 0.45, about
                // 0.56.
                const float white = 1 - std::min(1.f, (most - least) / most / Coloured);
                for (int i = 0; i < 3; ++i) {
                    // The brightest channel keeps the most, 1 - 0.5 * 0.34 = 0.83 of itself in
                    // full shade, and weaker ones lose more, so the colour deepens instead of
                    // going grey.
                    const float own = Darker * colour[i] / most;
                    colour[i] *= 1 - shade * (1 - own - (OnSnow[i] - own) * white);
                }
            }
            const float foot = plan.foot[pixel];
            if (foot != Plan::Nowhere) air.Change(colour, foot);
            // After the haze, so the rays lie over everything, also where a pixel has no foot.
            const float ray = rays.At(x, y);
            for (float& channel : colour)
                channel += (255 - channel) * ray;
            for (int i = 0; i < 3; ++i)
                bytes[i] = uint8_t(std::clamp(colour[i] + 0.5f, 0.f, 255.f));
        }
}

}  // namespace

Daylight::Daylight(const Scene& scene) : still(0, 0), whole(0, 0)
{
    art::Element elements = art::ReadElements(scene.svg);
    movers = TakeMovers(scene, elements);
    std::vector<std::vector<art::Part>> parts(scene.layers.size());
    for (size_t i = 0; i < scene.layers.size(); ++i)
        if (const Layer& layer = scene.layers[i]; layer.HasParts())
            parts[i] = art::MarkParts(ElementOf(layer, elements), layer.id + "-");
    // The drawing is made from the text written here; later changes to the elements wouldn't reach
    // it.
    const art::Drawing drawing(art::WriteElements(elements));

    Plan plan;
    art::Light light(Width, Height, 1);
    LongShadows shadows(scene.sun);
    bool isGroundSeen = false;
    for (size_t i = 0; i < scene.layers.size(); ++i) {
        const Layer& layer = scene.layers[i];
        isGroundSeen |= !layer.area.empty();
        // Layers in the air are passed over until the first one with an area; from then on each
        // layer counts.
        if (isGroundSeen || !IsInAir(layer)) {
            const art::Cover cover =
                layer.area.empty() ? drawing.CoverAlone(layer.id, Width, Height) : CoverOf(layer.area);
            plan.Lay(cover, layer);
            light.AddFlat(cover);
            if (layer.kind == Layer::Kind::Thing) shadows.Lay(cover, layer.foot);
            // What is drawn after a mover's layer stands before it and hides part of it.
            for (Mover& mover : movers)
                if (mover.layer < i) mover.Hide(cover);
        }
        for (const art::Part& part : parts[i])
            art::LightPart(drawing, part, Width, Height, LightOnThings, SmallestPart, light);
    }
    // Only when the last layer has been laid, and before Finish reads the shadows.
    shadows.Soften();
    art::Pixels pixels = drawing.Draw(Width, Height);
    light.Shine(pixels);
    Finish(scene, plan, shadows, pixels);

    whole = Photo(Width, Height, pixels);
    // Copied before the movers are pasted, so they stay out of the still picture.
    still = whole;
    GrowTufts(plan, still);
    for (const Mover& mover : movers)
        mover.Paste(whole);
}

}  // namespace lands
