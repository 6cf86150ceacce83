/*
 * Reads Ogg Vorbis files in two steps: Open learns the length, and Decode later turns the file
 * into 16-bit stereo frames at the rate asked for. Each opens the file for itself, so no handle
 * stays open between them.
 */
#include "engine/audio/SoundFile.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>

namespace engine {

namespace {

/// Null when there is no such file, or no sound in it.
std::shared_ptr<OggVorbis_File> OpenOgg(const std::string& path)
{
    // The braces zero the struct, so that ov_clear finds nothing to free when the file could not
    // be opened.
    std::shared_ptr<OggVorbis_File> file(new OggVorbis_File{}, [](OggVorbis_File* opened) {
        ov_clear(opened);
        delete opened;
    });
    return ov_fopen(path.c_str(), file.get()) == 0 ? file : nullptr;
}

}  // namespace

std::shared_ptr<SoundFile> SoundFile::Open(std::string name, std::string path)
{
    const auto file = OpenOgg(path);
    const double length = file ? ov_time_total(file.get(), -1) : 0;
    // ov_time_total reports failure as a negative number, which is refused here together with an
    // empty sound.
    if (length <= 0) return nullptr;

    auto sound = std::make_shared<SoundFile>();
    sound->name = std::move(name);
    sound->path = std::move(path);
    sound->length = float(length);
    return sound;
}

std::vector<SoundFrame> SoundFile::Decode(int rate) const
{
    const auto file = OpenOgg(path);
    if (!file) return {};
    const vorbis_info& form = *ov_info(file.get(), -1);
    const std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> converter(
        SDL_NewAudioStream(AUDIO_S16SYS, Uint8(form.channels), int(form.rate), AUDIO_S16SYS, 2, rate),
        SDL_FreeAudioStream);
    if (!converter) return {};

    std::vector<SoundFrame> frames;
    constexpr float LongestSong = 600;
    // Only a first guess, which may grow: 3 seconds at 44100 reserve 176400 frames. The limit
    // keeps a wrong length in a file from claiming huge memory.
    frames.reserve(std::size_t((std::min(length, LongestSong) + 1) * float(rate)));
    auto take = [&] {
        const std::size_t before = frames.size();
        frames.resize(before + std::size_t(SDL_AudioStreamAvailable(converter.get())) / sizeof(SoundFrame));
        SDL_AudioStreamGet(converter.get(), frames.data() + before, int((frames.size() - before) * sizeof(SoundFrame)));
    };
    std::array<char, 4096> piece;
    // What follows damage is heard. Another song in the same file isn't: it may have another form.
    for (int song = 0; song == 0;) {
        const long size = ov_read(file.get(), piece.data(), int(piece.size()), SDL_BYTEORDER == SDL_BIG_ENDIAN,
                                  sizeof(std::int16_t), true, &song);
        if (size == OV_HOLE) continue;
        // Zero is the end, below it an error; what was decoded until then is kept.
        if (size <= 0 || song != 0) break;
        SDL_AudioStreamPut(converter.get(), piece.data(), int(size));
        take();
    }
    // The converter holds back samples while it resamples; without this the sound would lose its
    // end.
    SDL_AudioStreamFlush(converter.get());
    take();
    return frames;
}

}  // namespace engine
