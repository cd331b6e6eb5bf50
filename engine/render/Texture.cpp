/*
 * Holds premultiplied pixels from memory or from a file that is read on demand, or stands for a
 * canvas without pixels of its own. A file's size is unknown until Load has run, so Width and
 * Height call it when they need to. Write only queues parts until the canvas is drawn.
 */
#include "engine/render/Texture.h"

#include "engine/base/Log.h"
#include "engine/render/Graphics.h"

namespace engine {

namespace {

// Blue in the lowest byte.
std::uint32_t Premultiplied(std::uint32_t p) {
  const std::uint32_t a = p >> 24;
  // Adding 127 rounds to the nearest: 3 at alpha 128 gives 511 / 255 = 2.
  const auto times = [a](std::uint32_t c) { return (c * a + 127) / 255; };
  return a << 24 | times(p & 255) << 16 | times(p >> 8 & 255) << 8 | times(p >> 16 & 255);
}

}  // namespace

Texture::Texture(const Picture& picture, bool levels)
    : width_(picture.width), height_(picture.height), levels_(levels), pixels_(picture.pixels) {
  for (auto& pixel : pixels_) pixel = Premultiplied(pixel);
}

Texture::~Texture() {
  Graphics::Forget(*this);
}

std::shared_ptr<Texture> Texture::FromFile(std::string path, bool levels) {
  std::shared_ptr<Texture> texture(new Texture);
  texture->path_ = std::move(path);
  texture->levels_ = levels;
  return texture;
}

std::shared_ptr<Texture> Texture::Canvas(int width, int height) {
  std::shared_ptr<Texture> texture(new Texture);
  texture->width_ = width;
  texture->height_ = height;
  texture->canvas_ = true;
  return texture;
}

int Texture::Width() {
  if (!width_) Load();
  return width_;
}

int Texture::Height() {
  if (!height_) Load();
  return height_;
}

bool Texture::Load() {
  // A failed file is not read again, which also keeps the log to one message. Without a path, or
  // with pixels at hand, there is nothing to read.
  if (path_.empty() || !pixels_.empty() || failed_) return !failed_;
  auto picture = Picture::Load(path_);
  if (!picture) {
    Log::Error(picture.Error(), "Texture");
    failed_ = true;
    return false;
  }
  // In place: pages are large.
  pixels_ = std::move(picture->pixels);
  for (auto& pixel : pixels_) pixel = Premultiplied(pixel);
  width_ = picture->width;
  height_ = picture->height;
  return true;
}

void Texture::Write(int x, int y, int width, int height, std::span<const std::uint32_t> pixels) {
  // The part notes the count of pixels before its own are added, which is where they begin, so the
  // order of these two lines matters.
  written_.push_back({x, y, width, height, writtenPixels_.size()});
  writtenPixels_.insert(writtenPixels_.end(), pixels.begin(), pixels.end());
}

void Texture::Retire() {
  Graphics::Forget(*this);
}

}  // namespace engine
