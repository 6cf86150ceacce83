/*
 * Encodes a sound as Ogg Vorbis and writes it to a file. WriteOgg drives the Encoder: headers
 * first, then the samples block by block, then an empty write that ends the stream. Inside,
 * samples become blocks, blocks become packets and packets become pages, and pages are what
 * reaches the file.
 */
#include "tools/sounds/synth/OggFile.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace sounds {
namespace {

constexpr float Quality = 0.3f;
// Fixed rather than drawn by chance, since it is stored in every page and would change the bytes.
constexpr int SerialNumber = 1;
constexpr std::size_t BlockLength = 4096;

// Cannot be copied: the library's structures point at one another, `analysis` at `info` and
// `block` at `analysis`.
class Encoder {
public:
    explicit Encoder(int channels)
    {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, channels, SampleRate, Quality)) throw std::runtime_error("no Vorbis encoder");
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&analysis, &info);
        vorbis_block_init(&analysis, &block);
        ogg_stream_init(&stream, SerialNumber);
    }
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;
    ~Encoder()
    {
        // Cleared in reverse order of their setup; `info` goes last because the others refer to
        // it.
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&analysis);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }

    void WriteHeaders(std::ostream& file)
    {
        ogg_packet packets[3];
        vorbis_analysis_headerout(&analysis, &comment, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets)
            ogg_stream_packetin(&stream, &packet);
        // Flushed, not merely paged out: Vorbis wants the sound to begin on a page of its own, so
        // the headers must not wait for a page to fill.
        WritePages(file, ogg_stream_flush);
    }

    /// A length of 0 ends the sound.
    void Write(const Sound& sound, std::size_t start, std::size_t length, std::ostream& file)
    {
        if (length > 0) {
            float** buffer = vorbis_analysis_buffer(&analysis, static_cast<int>(length));
            for (int side = 0; side < info.channels; ++side)
                std::copy_n(sound.Sides[side].begin() + static_cast<std::ptrdiff_t>(start), length, buffer[side]);
        }
        // Zero samples tell the library that the sound is over, and it then hands out what it
        // still holds back.
        vorbis_analysis_wrote(&analysis, static_cast<int>(length));
        // Blocks overlap and vary in size, so one write may yield none or several.
        while (vorbis_analysis_blockout(&analysis, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&analysis, &packet))
                ogg_stream_packetin(&stream, &packet);
            // Takes full pages only, which keeps the file small. The last packet carries the end
            // mark, which brings the unfilled page out too.
            WritePages(file, ogg_stream_pageout);
        }
    }

private:
    void WritePages(std::ostream& file, int (*next)(ogg_stream_state*, ogg_page*))
    {
        ogg_page page;
        while (next(&stream, &page)) {
            file.write(reinterpret_cast<char*>(page.header), page.header_len);
            file.write(reinterpret_cast<char*>(page.body), page.body_len);
        }
    }

    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state analysis;
    vorbis_block block;
    ogg_stream_state stream;
};

}  // namespace

void WriteOgg(const Sound& sound, const std::string& path)
{
    std::ofstream file(path, std::ios::binary);
    // The sides are compared sample by sample; the slightest difference makes it stereo.
    Encoder encoder(sound.Sides[0] == sound.Sides[1] ? 1 : 2);
    encoder.WriteHeaders(file);
    for (std::size_t start = 0; start < sound.Length(); start += BlockLength)
        encoder.Write(sound, start, std::min(BlockLength, sound.Length() - start), file);
    // Without this the last samples would stay in the encoder and the stream would have no end
    // mark.
    encoder.Write(sound, 0, 0, file);
    // The stream keeps its failed state, so this one check also catches a file that could not be
    // opened.
    if (!file.flush()) throw std::runtime_error(path + ": cannot be written");
}

}  // namespace sounds
