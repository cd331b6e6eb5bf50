#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"
#include "engine/render/Sprite.h"

namespace engine {

// One face of a font file, and the fonts that stand in for the letters it lacks. Shared by all texts that use it.
class Font {
 public:
  // Any file that FreeType reads (also WOFF); a collection's faces are numbered.
  static Result<std::shared_ptr<Font>> Load(const std::string& path, int face = 0);
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  // The face's own name, such as "Lilita One Regular".
  const std::string& Name() const { return name_; }
  // Searched in the order in which they were added; adding one twice changes nothing. Texts that are laid out already
  // follow at their next change.
  void AddFallback(std::shared_ptr<Font> font);
  const std::vector<std::shared_ptr<Font>>& Fallbacks() const { return fallbacks_; }
  bool Has(char32_t letter) const;

  // Of capitals, in parts of the size.
  float CapHeight() const { return capHeight_; }

  // One shaped letter; measures in parts of the size.
  struct Glyph {
    std::uint32_t id;
    // Where its text begins, in bytes.
    std::uint32_t cluster;
    float advance, x, y;
  };
  // Appends the letters of text[from, to), which must all belong to this face and run in one direction, in the order in
  // which they are read.
  void Shape(std::string_view text, std::size_t from, std::size_t to, bool leftwards, std::vector<Glyph>& out);

  // A letter's picture at a size in pixels, grown by `outline` pixels to all sides; empty for blanks. The left and top
  // of the picture are given from the pen on the base line, y upwards. `quarter` moves it right by quarters of a pixel.
  struct Image {
    Sprite sprite;
    float left = 0, top = 0;
  };
  const Image& Picture(std::uint32_t glyph, float size, float outline, int quarter);

 private:
  struct Face;
  Font() = default;

  std::unique_ptr<Face> face_;
  std::string name_;
  float capHeight_ = 0.7f;
  std::vector<std::shared_ptr<Font>> fallbacks_;
};

}  // namespace engine
