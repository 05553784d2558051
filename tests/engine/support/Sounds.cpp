/*
 * Makes short Ogg Vorbis and MP3 files in memory, so that tests need no sound files. Both encoders
 * take the same mono tone from makeTone(). The Ogg path goes from samples to blocks, packets and
 * pages, whereas LAME writes straight into one buffer.
 */
#include "engine/support/Sounds.h"

#include <lame/lame.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr int kRate = 44100;

// A sine of 440 Hz at a tenth of full loudness; 0.5 s gives 22050 samples.
std::vector<float> makeTone(double seconds) {
    std::vector<float> samples(seconds * kRate);
    for (std::size_t i = 0; i < samples.size(); ++i)
        samples[i] = 0.1f * std::sin(static_cast<float>(i) * 440 * 6.2831853f / kRate);
    return samples;
}

}  // namespace

std::string makeOgg(double seconds) {
    const std::vector<float> tone = makeTone(seconds);
    std::string bytes;
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);
    // Takes the libogg function that cuts the next page and calls it until it has no more to give.
    const auto writePages = [&](auto nextPage) {
        for (ogg_page page; nextPage(&stream, &page);) {
            bytes.append(reinterpret_cast<char*>(page.header), page.header_len);
            bytes.append(reinterpret_cast<char*>(page.body), page.body_len);
        }
    };

    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, kRate, 0.1f);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &info);
    vorbis_block block;
    vorbis_block_init(&encoder, &block);

    ogg_packet packets[3];
    vorbis_analysis_headerout(&encoder, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    // Flushing ends the page after the three headers, because Vorbis audio has to begin on a fresh
    // one.
    writePages(ogg_stream_flush);

    const int count = tone.size();
    std::ranges::copy(tone, vorbis_analysis_buffer(&encoder, count)[0]);
    vorbis_analysis_wrote(&encoder, count);
    // A count of 0 marks the end of the sound; without it the encoder would hold back the last
    // blocks.
    vorbis_analysis_wrote(&encoder, 0);
    while (vorbis_analysis_blockout(&encoder, &block) == 1) {
        vorbis_analysis(&block, nullptr);
        vorbis_bitrate_addblock(&block);
        for (ogg_packet packet; vorbis_bitrate_flushpacket(&encoder, &packet);)
            ogg_stream_packetin(&stream, &packet);
    }
    writePages(ogg_stream_flush);

    // Clears in the reverse order of the set-up: the block belongs to the encoder, and the encoder
    // refers to info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&encoder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return bytes;
}

std::string makeMp3(double seconds) {
    const std::vector<float> tone = makeTone(seconds);
    lame_t encoder = lame_init();
    lame_set_in_samplerate(encoder, kRate);
    lame_set_num_channels(encoder, 1);
    lame_init_params(encoder);
    // LAME asks for 1.25 bytes per sample plus 7200 in the worst case; 2 per sample leaves room to
    // spare.
    std::string bytes(tone.size() * 2 + 7200, '\0');
    auto* const begin = reinterpret_cast<unsigned char*>(bytes.data());
    const int room = bytes.size();
    int size = lame_encode_buffer_ieee_float(encoder, tone.data(), tone.data(), tone.size(), begin, room);
    // The flush delivers the frames LAME still holds and must write behind the first part, within
    // the room that is left.
    size += lame_encode_flush(encoder, begin + size, room - size);
    lame_close(encoder);
    bytes.resize(size);
    return bytes;
}
