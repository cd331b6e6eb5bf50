/*
 * Reads and writes PNG files through libpng's simplified interface, with its messages passed on as
 * failures.
 */
#include "engine/render/Picture.h"

#include <png.h>

#include <cstring>

namespace engine {

Colour Picture::ColourAt(int x, int y) const {
  const std::uint32_t p = At(x, y);
  return {(p & 255) / 255.f, (p >> 8 & 255) / 255.f, (p >> 16 & 255) / 255.f, (p >> 24) / 255.f};
}

Result<Picture> Picture::Load(const std::string& path) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  // Builds the failure from the image's message first, then frees what libpng holds for a read
  // that broke off.
  const auto fail = [&] {
    const Failure failure{path + ": " + image.message};
    png_image_free(&image);
    return failure;
  };
  if (!png_image_begin_read_from_file(&image, path.c_str())) return fail();
  // Asks libpng to convert whatever the file holds to four bytes a pixel, so that each pixel fills
  // one element. The size is known from the header by now, and the buffer must exist before the
  // read is finished.
  image.format = PNG_FORMAT_RGBA;
  Picture picture(int(image.width), int(image.height));
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), 0, nullptr)) return fail();
  return picture;
}

Result<> Picture::Save(const std::string& path) const {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = png_uint_32(width);
  image.height = png_uint_32(height);
  image.format = PNG_FORMAT_RGBA;
  // Favours speed over a small file.
  image.flags = PNG_IMAGE_FLAG_FAST;
  if (png_image_write_to_file(&image, path.c_str(), 0, pixels.data(), 0, nullptr)) return {};
  return Failure{path + ": " + image.message};
}

}  // namespace engine
