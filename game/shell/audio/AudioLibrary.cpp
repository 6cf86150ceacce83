/*
 * Finds the clip for a tag or a stinger, and the tag for a name. Names come from the list
 * GAME_AUDIO_TAGS, which is expanded once into a table of files and once into comparisons, so a
 * new tag there reaches both. The ranges of numbers are separate from it and have to be kept in
 * step by hand.
 */
#include "game/shell/audio/AudioLibrary.h"

#include <array>
#include <map>
#include <string>

namespace game {

namespace {

constexpr int ClassicExplodeSounds = 4;

// Both ends belong to the range.
struct Range {
    int first, last;
};

template <std::size_t Count>
bool IsIn(const std::array<Range, Count>& ranges, AudioTag tag)
{
    for (auto [first, last] : ranges)
        if (int(tag) >= first && int(tag) <= last) return true;
    return false;
}

/// Tags whose sound is in the library.
constexpr std::array<Range, 7> InLibrary{{{1, 17}, {21, 27}, {61, 65}, {69, 88}, {93, 96}, {114, 117}, {125, 126}}};

// Also holds tags outside InLibrary, such as 19 and 28. Those get no clip here, but block as well
// when PlayAudioProps brings one.
constexpr std::array<Range, 8> Blocking{
    {{12, 17}, {19, 20}, {28, 28}, {30, 30}, {33, 40}, {43, 47}, {52, 54}, {61, 67}}};

/// The files of the tags.
std::map<AudioTag, std::string> MakeNames()
{
    std::map<AudioTag, std::string> names{
#define TAG(name, number) {AudioTag::name, #name},
        GAME_AUDIO_TAGS(TAG)
#undef TAG
    };
    // Tags whose file is named otherwise; these replace the entries made above.
    names[AudioTag::ChestCardLand] = "UiLifeFill";
    names[AudioTag::StarChestOpen1] = "StarChesCollect_1";
    names[AudioTag::StarChestOpen2] = "StarChesCollect_2";
    names[AudioTag::StarChestOpen3] = "StarChesCollect_3";
    names[AudioTag::CrownInfoDialogFill] = "UiCrownInfoDialogFill";
    names[AudioTag::CrownInfoDialogParticle] = "UiCrownInfoDialogParticle";
    names[AudioTag::CrownEgoDialog] = "UiCrownEgoDialog";
    return names;
}

}  // namespace

AudioClipRef AudioLibrary::ClipOf(AudioTag tag, int& turn)
{
    if (!IsIn(InLibrary, tag)) return nullptr;
    // Turns 0 to 3 give the files 1 to 4, and turn 4 gives 1 again. Other tags leave the turn
    // alone.
    if (tag == AudioTag::ClassicExplode)
        return Audio::Get("ClassicExplode_" + std::to_string(turn++ % ClassicExplodeSounds + 1));
    return Audio::Get(FileOf(tag));
}

const std::string& AudioLibrary::FileOf(AudioTag tag)
{
    static const std::map<AudioTag, std::string> names = MakeNames();
    return names.at(tag);
}

AudioClipRef AudioLibrary::ClipOf(Stingers stinger)
{
    // In the order of Stingers, whose value is the index.
    static constexpr std::array<const char*, 7> Files{"StingerBoosterUnlocked",
                                                      "StingerEndGameOfferIntro",
                                                      "StingerEndGameOfferAccepted",
                                                      "StingerLevelComplete",
                                                      "StingerLevelFailed",
                                                      "StingerCelebration",
                                                      "StingerLogo"};
    // A negative value becomes a huge index, so the one comparison below catches both ends.
    std::size_t index = std::size_t(stinger);
    return index < Files.size() ? Audio::Get(Files[index]) : nullptr;
}

std::optional<AudioTag> AudioLibrary::TagOf(std::string_view name)
{
// Compares with the tag's own name, not its file's: "ChestCardLand" is what finds that tag.
#define TAG(tag, number) \
    if (name == #tag) return AudioTag::tag;
    GAME_AUDIO_TAGS(TAG)
#undef TAG
    return std::nullopt;
}

bool AudioLibrary::IsBlocking(AudioTag tag)
{
    return IsIn(Blocking, tag);
}

}  // namespace game
