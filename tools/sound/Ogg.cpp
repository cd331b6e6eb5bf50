/*
 * Encodes stereo sound as an Ogg Vorbis file in memory: samples go into the encoder part by part,
 * its blocks become packets, packets become pages, and the pages are appended to the returned
 * string. The string is empty when the encoder refuses the settings.
 */
#include "tools/sound/Ogg.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>

namespace sound {

std::string ToOgg(const Stereo& sound, double quality) {
  std::string file;
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 2, kRate, static_cast<float>(quality)) != 0) {
    vorbis_info_clear(&info);
    return file;
  }
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);

  ogg_packet head, remarks, codes;
  vorbis_analysis_headerout(&state, &comment, &head, &remarks, &codes);
  for (ogg_packet* packet : {&head, &remarks, &codes}) ogg_stream_packetin(&stream, packet);
  const auto append = [&](const ogg_page& page) {
    file.append(reinterpret_cast<const char*>(page.header), static_cast<std::size_t>(page.header_len));
    file.append(reinterpret_cast<const char*>(page.body), static_cast<std::size_t>(page.body_len));
  };
  // The headers' pages are flushed even when not full, since the sound has to begin on a fresh
  // page.
  ogg_page page;
  while (ogg_stream_flush(&stream, &page) != 0) append(page);
  constexpr std::size_t kPart = 4096;
  // With <= there is one more turn, with count 0, when the length is zero or a multiple of 4096:
  // 8192 samples take two full turns, and the third marks the end. right must hold as many samples
  // as left.
  for (std::size_t at = 0; at <= sound.left.size(); at += kPart) {
    const std::size_t count = std::min(kPart, sound.left.size() - at);
    if (count > 0) {
      float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(count));
      std::copy_n(sound.left.data() + at, count, buffer[0]);
      std::copy_n(sound.right.data() + at, count, buffer[1]);
      vorbis_analysis_wrote(&state, static_cast<int>(count));
    }
    if (count < kPart) vorbis_analysis_wrote(&state, 0);
    // Takes out the blocks that are ready. pageout gives full pages; the flush behind the loop
    // brings the rest.
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet) != 0) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page) != 0) append(page);
      }
    }
    if (count < kPart) break;
  }
  while (ogg_stream_flush(&stream, &page) != 0) append(page);
  // info goes last, as state refers to it.
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return file;
}

}  // namespace sound
