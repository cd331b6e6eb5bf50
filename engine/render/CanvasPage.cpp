#include "engine/render/CanvasPage.h"

#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace engine {

bool CanvasPage::Kept(DrawList& list) {
  if (paintedBy_ == Graphics::Generation()) return true;
  Wipe(list);
  return false;
}

void CanvasPage::Wipe(DrawList& list) {
  if (!canvas_) canvas_ = Texture::Canvas(width_, height_);
  paintedBy_ = Graphics::Generation();
  penX_ = penY_ = rowHeight_ = 0;
  list.Into(canvas_).Wipe();
}

bool CanvasPage::Place(int width, int height, int& x, int& y) {
  if (width > width_) return false;
  if (penX_ + width > width_) {
    penX_ = 0;
    penY_ += rowHeight_;
    rowHeight_ = 0;
  }
  if (penY_ + height > height_) return false;
  x = penX_;
  y = penY_;
  penX_ += width;
  rowHeight_ = std::max(rowHeight_, height);
  return true;
}

DrawList& CanvasPage::Painter(DrawList& list) const {
  return list.Into(canvas_);
}

}  // namespace engine
