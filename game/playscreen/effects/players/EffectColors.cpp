/*
 * Finds a colour in a table ordered like MatchType; None is caught before it could be used as an
 * index.
 */
#include "game/playscreen/effects/players/EffectColors.h"

namespace game {

Color EffectColor(MatchType color)
{
    static constexpr Color Colors[] = {Color::Rgb(0xFFD100), Color::Rgb(0xFF2D19), Color::Rgb(0x0C97FD),
                                       Color::Rgb(0x28EA39), Color::Rgb(0xDF31D1), Color::Rgb(0xFD7731)};
    return color == MatchType::None ? White : Colors[int(color)];
}

}  // namespace game
