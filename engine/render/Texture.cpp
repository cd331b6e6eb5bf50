#include "engine/render/Texture.h"

#include <cstring>

#include "engine/base/Log.h"
#include "engine/render/Graphics.h"

namespace engine {

std::uint32_t Premultiplied(std::uint32_t p) {
  const std::uint32_t a = p >> 24;
  const auto times = [a](std::uint32_t c) { return (c * a + 127) / 255; };
  return a << 24 | times(p & 255) << 16 | times(p >> 8 & 255) << 8 | times(p >> 16 & 255);
}

Texture::Texture(int width, int height, bool levels)
    : width_(width), height_(height), levels_(levels), pixels_(std::size_t(width) * height), dirtyTo_(height) {}

Texture::Texture(const Picture& picture, bool levels) : Texture(picture.width, picture.height, levels) {
  std::transform(picture.pixels.begin(), picture.pixels.end(), pixels_.begin(), Premultiplied);
}

Texture::~Texture() {
  Graphics::Forget(*this);
}

std::shared_ptr<Texture> Texture::FromFile(std::string path, bool levels) {
  auto texture = std::make_shared<Texture>(0, 0, levels);
  texture->path_ = std::move(path);
  return texture;
}

std::shared_ptr<Texture> Texture::Canvas(int width, int height) {
  auto texture = std::make_shared<Texture>(0, 0);
  texture->width_ = width;
  texture->height_ = height;
  texture->canvas_ = true;
  return texture;
}

int Texture::Width() {
  Load();
  return width_;
}

int Texture::Height() {
  Load();
  return height_;
}

bool Texture::Load() {
  if (path_.empty()) return true;
  const std::lock_guard lock(loading_);
  if (width_ || failed_) return !failed_;
  auto picture = Picture::Load(path_);
  if (!picture) {
    Log::Error(picture.Error(), "Texture");
    failed_ = true;
    return false;
  }
  // In place: pages are large.
  pixels_ = std::move(picture->pixels);
  for (auto& pixel : pixels_) pixel = Premultiplied(pixel);
  dirtyFrom_ = 0;
  dirtyTo_ = height_ = picture->height;
  width_ = picture->width;
  return true;
}

void Texture::Write(int x, int y, int width, int height, const std::uint32_t* pixels) {
  for (int row = 0; row < height; ++row) {
    std::memcpy(&pixels_[std::size_t(y + row) * width_ + x], pixels + std::size_t(row) * width, std::size_t(width) * 4);
  }
  const bool clean = dirtyFrom_ >= dirtyTo_;
  dirtyFrom_ = clean ? y : std::min(dirtyFrom_, y);
  dirtyTo_ = clean ? y + height : std::max(dirtyTo_, y + height);
}

}  // namespace engine
