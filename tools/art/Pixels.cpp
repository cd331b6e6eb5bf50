/*
 * Draws SVG into straight RGBA pixels and stores pixels in two forms. ToPng builds a PNG from
 * chunks, while Pack puts the bare size before the compressed pixels, and Unpack reverses that.
 * Both writers compress through Deflate. Failures in drawing or unpacking come back as an empty
 * picture.
 */
#include "tools/art/Pixels.h"

#include <libdeflate.h>
#include <librsvg/rsvg.h>

#include <cstring>
#include <memory>

namespace art {

namespace {

std::string Deflate(std::string_view text, int level) {
  const std::unique_ptr<libdeflate_compressor, void (*)(libdeflate_compressor*)> compressor(
      libdeflate_alloc_compressor(level), libdeflate_free_compressor);
  // The bound is the most the result can take, so compression always has room; the string is then
  // cut to the real length.
  std::string out(libdeflate_zlib_compress_bound(compressor.get(), text.size()), '\0');
  out.resize(libdeflate_zlib_compress(compressor.get(), text.data(), text.size(), out.data(), out.size()));
  return out;
}

// Highest byte first, as PNG wants its numbers: 258 becomes 0, 0, 1, 2.
void AppendBig(std::string& out, std::uint32_t value) {
  for (int shift = 24; shift >= 0; shift -= 8) out += static_cast<char>(value >> shift);
}

void Chunk(std::string& out, const char* name, std::string_view data) {
  AppendBig(out, static_cast<std::uint32_t>(data.size()));
  // The length counts the data alone, but the checksum covers the name and the data, so it starts
  // behind the length.
  const std::size_t start = out.size();
  out.append(name, 4).append(data);
  AppendBig(out, libdeflate_crc32(0, out.data() + start, out.size() - start));
}

}  // namespace

Pixels DrawSvg(const std::string& svg, int width, int height, std::string& problem) {
  GError* error = nullptr;
  RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
  Pixels pixels;
  if (handle) {
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* context = cairo_create(surface);
    const RsvgRectangle area{0, 0, static_cast<double>(width), static_cast<double>(height)};
    if (rsvg_handle_render_document(handle, context, &area, &error)) {
      // Cairo may hold back drawing until the flush, so it must come before the bytes are read.
      cairo_surface_flush(surface);
      pixels = {width, height, std::vector<std::uint32_t>(static_cast<std::size_t>(width) * height)};
      const unsigned char* rows = cairo_image_surface_get_data(surface);
      const int stride = cairo_image_surface_get_stride(surface);
      for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
          std::uint32_t value;
          // Cairo keeps a pixel as one number in the machine's byte order, with alpha on top. Rows
          // may be padded, so they are stepped by the stride, not the width.
          std::memcpy(&value, rows + static_cast<std::ptrdiff_t>(y) * stride + x * 4, 4);
          const std::uint32_t a = value >> 24;
          // Nothing to divide by; the pixel stays 0 from the vector.
          if (a == 0) continue;
          const auto straight = [&](int shift) {
            // Undoes the premultiplying, rounded by a / 2: 64 at alpha 128 gives (16320 + 64) /
            // 128 = 128. The limit keeps a channel above its alpha from spilling into the next
            // one.
            return std::min<std::uint32_t>(255, (((value >> shift) & 255) * 255 + a / 2) / a);
          };
          // Swaps red and blue: red goes to the lowest byte, which comes first in memory on
          // little-endian machines, as ToPng needs it.
          pixels.At(x, y) = straight(16) | straight(8) << 8 | straight(0) << 16 | a << 24;
        }
      }
    }
    cairo_destroy(context);
    cairo_surface_destroy(surface);
    g_object_unref(handle);
  }
  if (error) {
    problem = error->message;
    g_error_free(error);
  }
  return pixels;
}

std::string ToPng(const Pixels& pixels) {
  // Each row as its difference to the row above, which suits flat pictures.
  const std::size_t stride = static_cast<std::size_t>(pixels.width) * 4;
  // One byte more for each row, which names its filter; 2 is the difference to the row above.
  std::string rows((stride + 1) * pixels.height, '\0');
  const auto* bytes = reinterpret_cast<const unsigned char*>(pixels.data.data());
  for (int y = 0; y < pixels.height; ++y) {
    char* out = rows.data() + y * (stride + 1);
    const unsigned char* row = bytes + y * stride;
    *out++ = 2;
    // The first row is taken against zeros. Differences wrap within a byte: 3 above which stood 5
    // is stored as 254.
    for (std::size_t i = 0; i < stride; ++i) out[i] = static_cast<char>(row[i] - (y ? *(row + i - stride) : 0));
  }
  std::string png("\x89PNG\r\n\x1a\n", 8), header;
  AppendBig(header, static_cast<std::uint32_t>(pixels.width));
  AppendBig(header, static_cast<std::uint32_t>(pixels.height));
  // Eight bits a channel, colour type 6 for RGBA, and three zeros for the standard methods without
  // interlacing. The length is given because the zeros would end the text.
  header.append("\x08\x06\0\0\0", 5);
  Chunk(png, "IHDR", header);
  Chunk(png, "IDAT", Deflate(rows, 3));
  Chunk(png, "IEND", {});
  return png;
}

// Sizes and pixels are stored in the machine's byte order, so a file suits only machines that
// share it.
std::string Pack(const Pixels& pixels) {
  std::string out(8, '\0');
  std::memcpy(out.data(), &pixels.width, 4);
  std::memcpy(out.data() + 4, &pixels.height, 4);
  return out + Deflate({reinterpret_cast<const char*>(pixels.data.data()), pixels.data.size() * 4}, 1);
}

Pixels Unpack(std::string_view packed) {
  Pixels pixels;
  if (packed.size() < 8) return {};
  std::memcpy(&pixels.width, packed.data(), 4);
  std::memcpy(&pixels.height, packed.data() + 4, 4);
  // Checked before any memory is taken, so damaged sizes ask for no more than 8192 * 8192 * 4
  // bytes, 256 MiB. A larger picture can be packed but comes back empty.
  if (pixels.width <= 0 || pixels.height <= 0 || pixels.width > 8192 || pixels.height > 8192) return {};
  pixels.data.resize(static_cast<std::size_t>(pixels.width) * pixels.height);
  const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> decompressor(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  // With nullptr for the actual length, data that unpacks to fewer bytes than the size promises is
  // a failure too.
  const auto result = libdeflate_zlib_decompress(decompressor.get(), packed.data() + 8, packed.size() - 8,
                                                 pixels.data.data(), pixels.data.size() * 4, nullptr);
  return result == LIBDEFLATE_SUCCESS ? pixels : Pixels{};
}

}  // namespace art
