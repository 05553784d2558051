/*
 * Turns a stereo sound into the bytes of an Ogg Vorbis or an MP3 file, wholly in memory. For Ogg,
 * samples pass in blocks through the Vorbis analysis, whose packets go into an Ogg stream, whose
 * pages are appended to the result. For MP3, LAME encodes everything in one call into a buffer of
 * worst-case size, which is then cut to what was written.
 */
#include "compiler/sound/Encoders.h"

#include <lame/lame.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <memory>

namespace pack {
namespace {

// Takes finished pages out of the stream: `ogg_stream_pageout` full ones, `ogg_stream_flush` all.
void addPages(ogg_stream_state& stream, int (*nextPage)(ogg_stream_state*, ogg_page*), std::string& bytes) {
    // A page only points into the stream's own memory, so it is copied before the next call can
    // reuse that.
    for (ogg_page page; nextPage(&stream, &page);) {
        bytes.append(reinterpret_cast<const char*>(page.header), page.header_len);
        bytes.append(reinterpret_cast<const char*>(page.body), page.body_len);
    }
}

// Encodes what the analysis has been given so far.
void addBlocks(vorbis_dsp_state& dsp, vorbis_block& block, ogg_stream_state& stream, std::string& bytes) {
    while (vorbis_analysis_blockout(&dsp, &block) == 1) {
        // No packet is taken here, hence the null: the bitrate management gets the block and hands
        // out the packets below.
        vorbis_analysis(&block, nullptr);
        vorbis_bitrate_addblock(&block);
        for (ogg_packet packet; vorbis_bitrate_flushpacket(&dsp, &packet);) {
            ogg_stream_packetin(&stream, &packet);
            addPages(stream, ogg_stream_pageout, bytes);
        }
    }
}

}  // namespace

std::string encodeOgg(const Sound& sound) {
    constexpr float kQuality = 0.4f;
    constexpr std::size_t kBlock = 4096;
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, kSampleRate, kQuality) != 0) {
        vorbis_info_clear(&info);
        return {};
    }
    vorbis_comment comment;
    vorbis_dsp_state dsp;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&dsp, &info);
    vorbis_block_init(&dsp, &block);
    // The serial number only has to tell streams in one file apart, and there is just one.
    ogg_stream_init(&stream, 1);

    std::string bytes;
    ogg_packet packets[3];
    vorbis_analysis_headerout(&dsp, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    // Flushed, not just paged out: Vorbis wants the first audio packet to begin on a new page
    // after the headers.
    addPages(stream, ogg_stream_flush, bytes);
    for (std::size_t begin = 0; begin < sound.size(); begin += kBlock) {
        // The last block may be shorter: 10000 samples go in as 4096, 4096 and 1808.
        const std::size_t count = std::min(kBlock, sound.size() - begin);
        float** const channels = vorbis_analysis_buffer(&dsp, count);
        std::copy_n(sound.left.begin() + begin, count, channels[0]);
        std::copy_n(sound.right.begin() + begin, count, channels[1]);
        vorbis_analysis_wrote(&dsp, count);
        addBlocks(dsp, block, stream, bytes);
    }
    vorbis_analysis_wrote(&dsp, 0);  // the end
    addBlocks(dsp, block, stream, bytes);
    addPages(stream, ogg_stream_flush, bytes);

    // The analysis state refers to info, so info is cleared last.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&dsp);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return bytes;
}

std::string encodeMp3(const Sound& sound) {
    const std::unique_ptr<lame_global_flags, int (*)(lame_t)> lame(lame_init(), lame_close);
    if (!lame) return {};
    lame_set_num_channels(lame.get(), 2);
    lame_set_in_samplerate(lame.get(), kSampleRate);
    lame_set_VBR(lame.get(), vbr_default);
    lame_set_VBR_quality(lame.get(), 4);
    lame_set_bWriteVbrTag(lame.get(), 1);  // tells players the exact length, which a loop needs
    if (lame_init_params(lame.get()) < 0) return {};

    const auto samples = static_cast<int>(sound.size());
    // LAME's worst case is 1.25 bytes a sample plus 7200, and flushing may need another 7200. For
    // 40000 samples that makes 64400 bytes.
    std::string bytes(sound.size() * 5 / 4 + 7200 * 2, '\0');
    auto* const buffer = reinterpret_cast<unsigned char*>(bytes.data());
    const auto room = static_cast<int>(bytes.size());
    const int encoded = lame_encode_buffer_ieee_float(lame.get(), sound.left.data(), sound.right.data(),
                                                      samples, buffer, room);
    if (encoded < 0) return {};
    const int rest = lame_encode_flush(lame.get(), buffer + encoded, room - encoded);
    if (rest < 0) return {};
    bytes.resize(encoded + rest);
    // LAME keeps the first frame free for this tag. Its contents are known only after the flush,
    // so it is written over the start of the bytes now.
    lame_get_lametag_frame(lame.get(), reinterpret_cast<unsigned char*>(bytes.data()), bytes.size());
    return bytes;
}

}  // namespace pack
