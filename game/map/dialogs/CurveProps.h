#pragma once
#include "game/shell/texts/AnimationCurve.h"

namespace game {

/// How the name of a land is bent on its ribbon, in units.
struct CurveProps {
    /// Of the name's left end and its middle, above its right end.
    float CurveStart, CurveMiddle;
    /// The higher, the less it is bent.
    float TitlePos;

    /// In the player's language. Episode 0 is the champions league.
    static const CurveProps& Of(int episode);

    AnimationCurve Curve() const;
    /// Height of the name above the middle of `map/land_ribbon`.
    float OnRibbon() const { return TitlePos - 3.375f; }
};

}  // namespace game
