/*
 * Compresses a finished loop to Ogg Vorbis and gives both loop points a margin of real sound.
 * WriteLoop encodes the whole sound and then its first Overlap frames again, while two tags tell a
 * player where to jump. Samples pass from Add through Encode, where the library turns blocks into
 * packets, to WritePages, which puts finished pages into the file. Tag must come before Begin,
 * which packs the tags into the header, and End must come last.
 */
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "tools/sounds/audio.h"

namespace Sounds {
namespace {

constexpr float Quality = 0.5f;  // of 1: nobody hears a difference at the loudness of music in a game
constexpr size_t Overlap = SampleRate / 2;

// One compressed stream. The library's four structures are taken down in the reverse order.
class Encoder {
public:
    explicit Encoder(const std::filesystem::path& path) : path(path), out(path, std::ios::binary) {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, 2, SampleRate, Quality) != 0)
            throw std::runtime_error("Vorbis cannot encode this kind of sound");
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, 1);
    }
    ~Encoder() {
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
    // A copy would clear the same library structures a second time.
    Encoder(const Encoder&) = delete;

    void Tag(const char* name, size_t value) {
        vorbis_comment_add_tag(&comment, name, std::to_string(value).c_str());
    }

    void Begin() {
        ogg_packet packets[3];
        vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
        for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
        // Flushing ends the page before it is full, because Vorbis wants the sound to start on a
        // fresh page after the headers.
        WritePages(ogg_stream_flush);
    }

    void Add(const float* left, const float* right, size_t count) {
        float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(count));
        std::copy_n(left, count, buffer[0]);
        std::copy_n(right, count, buffer[1]);
        Encode(count);
    }

    void End() {
        // A count of 0 tells the library that the sound is over: it gives out the last blocks and
        // marks the final packet, which also pushes out a page that is not full.
        Encode(0);
        // Flushing here lets a full disk raise an error; the stream's destructor would swallow it.
        if (!out.flush()) throw std::runtime_error(path.string() + ": cannot be written");
    }

private:
    void Encode(size_t count) {
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);)
                ogg_stream_packetin(&stream, &packet);
            WritePages(ogg_stream_pageout);
        }
    }

    void WritePages(int (*next)(ogg_stream_state*, ogg_page*)) {
        for (ogg_page page; next(&stream, &page) != 0;) {
            out.write(reinterpret_cast<const char*>(page.header), page.header_len);
            out.write(reinterpret_cast<const char*>(page.body), page.body_len);
        }
    }

    std::filesystem::path path;
    std::ofstream out;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
};

}  // namespace

void WriteLoop(const std::filesystem::path& path, const Stereo& sound) {
    // This also refuses an empty sound, by whose size the loop below would divide.
    if (sound.Size() <= Overlap) throw std::runtime_error(path.string() + ": too short to loop");
    Encoder encoder(path);
    // With an Overlap of 1000 and 5000 frames, 6000 are written and the loop runs from 500 to
    // 5500, where frame 500 of the sound comes round again.
    encoder.Tag("LOOPSTART", Overlap / 2);
    encoder.Tag("LOOPLENGTH", sound.Size());
    encoder.Begin();
    const size_t all = sound.Size() + Overlap;
    for (size_t done = 0; done < all;) {
        // A piece never runs past the end of the sound: of 100000 frames, the piece at 98304 has
        // 1696, and the next starts again at 0.
        const size_t at = done % sound.Size(),
                     count = std::min({size_t{4096}, sound.Size() - at, all - done});
        encoder.Add(&sound.left[at], &sound.right[at], count);
        done += count;
    }
    encoder.End();
}

}  // namespace Sounds
