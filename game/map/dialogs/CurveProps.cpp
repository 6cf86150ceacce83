/*
 * Tells how an episode's name is bent on its ribbon. Of picks the values by language and episode,
 * and Curve turns them into three keys for the text.
 */
#include "game/map/dialogs/CurveProps.h"

#include <iterator>

#include "engine/files/Texts.h"
#include "game/Prelude.h"
#include "game/map/Episodes.h"

namespace game {

namespace {

/// In all other languages.
constexpr CurveProps DefaultCurveProps{0, 0.1f, 3.5f};

/// For the English names: the longer one is, the further it follows its ribbon.
constexpr CurveProps EpisodeCurveProps[] = {
    {0, 0.13f, 3.45f}, {0, 0.03f, 3.53f}, {0, 0.15f, 3.45f},     {0, 0.06f, 3.53f},     {0, 0.04f, 3.55f},
    {0, 0.06f, 3.53f}, {0, 0.04f, 3.55f}, {0, 0.06f, 3.53f},     {0, 0.04f, 3.55f},     {0, 0.05f, 3.54f},
    {0, 0.04f, 3.55f}, {0, 0.06f, 3.53f}, {0, 0.03f, 3.56f},     {0.04f, 0.02f, 3.54f}, {0, 0.05f, 3.54f},
    {0, 0.06f, 3.53f}, {0, 0.05f, 3.54f}, {0, 0.09f, 3.5f},      {0, 0.05f, 3.54f},     {0, 0.04f, 3.55f},
    {0, 0.07f, 3.52f}, {0, 0.08f, 3.51f}, {0, 0.09f, 3.5f},      {0, 0.03f, 3.56f},     {0, 0.06f, 3.53f},
    {0, 0.05f, 3.54f}, {0, 0.04f, 3.55f}, {0.06f, 0.12f, 3.46f}, {0, 0.06f, 3.53f},     {0, 0.06f, 3.53f},
    {0, 0.06f, 3.52f}, {0, 0.04f, 3.55f}, {0, 0.06f, 3.53f},     {0, 0.09f, 3.5f},      {0, 0.06f, 3.53f},
    {0, 0.06f, 3.53f}, {0, 0.06f, 3.53f}, {0, 0.07f, 3.52f},     {0, 0.02f, 3.58f},     {0.02f, 0.06f, 3.53f},
    {0, 0.05f, 3.54f}, {0, 0.07f, 3.52f}};
static_assert(std::size(EpisodeCurveProps) == Episodes::Count + 1);

}  // namespace

// The English table is indexed without a check, so episode has to lie between 0 and
// Episodes::Count; other languages share one entry.
const CurveProps& CurveProps::Of(int episode)
{
    return Texts::Language() == "en" ? EpisodeCurveProps[episode] : DefaultCurveProps;
}

// The outer keys get the slope of a straight line to or from the middle. With a start of 0 and a
// middle of 0.1 these are 0.1 / 0.5 = 0.2 and -0.2; the right end is always at height 0.
AnimationCurve CurveProps::Curve() const
{
    constexpr float Half = 0.5f;
    return {{{0, CurveStart, (CurveMiddle - CurveStart) / Half}, {Half, CurveMiddle}, {1, 0, -CurveMiddle / Half}}};
}

}  // namespace game
