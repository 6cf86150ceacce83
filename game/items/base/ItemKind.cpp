/*
 * Plays a piece's sound or loads it ahead, finding the clip by the sound's own file name, or by
 * its tag's file when that is empty.
 */
#include "game/items/base/ItemKind.h"

#include "game/shell/audio/AudioLibrary.h"

namespace game {

namespace {

AudioClipRef ClipOf(const ItemSound& sound)
{
    return Audio::Get(sound.File.empty() ? AudioLibrary::FileOf(sound.Tag) : sound.File);
}

}  // namespace

const ItemKind ItemKind::Plain;

void ItemSound::Play() const
{
    // The instance is tested before FxEnabled and PlayAudioProps are called.
    if (Tag != AudioTag::None && AudioManager::InstanceOrNull() && AudioManager::FxEnabled())
        AudioManager::PlayAudioProps({Tag, ClipOf(*this)}, PlayMode::Frame);
}

void ItemSound::Load() const
{
    if (Tag != AudioTag::None && AudioManager::InstanceOrNull()) ClipOf(*this);
}

}  // namespace game
