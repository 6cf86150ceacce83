/*
 * Turns a tag into its name through a table built from the same list as the enum.
 */
#include "game/core/logging/LogTags.h"

#include <iterator>

namespace game {

namespace {
constexpr const char* Names[] = {
#define NAME(name) #name,
    GAME_LOG_TAGS(NAME)
#undef NAME
};
}  // namespace

const char* NameOf(LogTags tag)
{
    // A negative value turns into a huge unsigned one and so gives "Unknown" too.
    return unsigned(tag) < std::size(Names) ? Names[unsigned(tag)] : "Unknown";
}

}  // namespace game
