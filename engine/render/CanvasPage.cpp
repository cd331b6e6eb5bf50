/*
 * Creates its canvas at the first wipe and remembers the generation of the graphics that painted
 * it. When that generation differs, Kept wipes the page, frees its room and tells the caller to
 * paint again.
 */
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
  room_ = {width_, height_};
  list.Into(canvas_).Wipe();
}

DrawList& CanvasPage::Painter(DrawList& list) const {
  return list.Into(canvas_);
}

}  // namespace engine
