/*
 * Loads a face with FreeType, shapes runs of text with HarfBuzz and paints single glyphs into the
 * shared paint box. Shape gives glyph numbers and measures in parts of the size, so one shaping
 * serves text of any size; Picture takes such a number with a size in pixels and returns a cached
 * image. All faces share one FreeType library and stroker.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include <hb-ft.h>
#include <hb-ot.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include "engine/render/PaintBox.h"

namespace engine {

namespace {

// The library and its brush, shared by all faces; main thread only.
struct Library {
  FT_Library library = nullptr;
  FT_Stroker stroker = nullptr;
  Library() {
    FT_Init_FreeType(&library);
    FT_Stroker_New(library, &stroker);
  }
  static Library& Get() {
    // Never freed: fonts may outlive every static object.
    static Library* one = new Library;
    return *one;
  }
};

}  // namespace

struct Font::Face {
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
  hb_buffer_t* buffer = hb_buffer_create();
  std::unordered_map<std::uint64_t, Image> images;
  std::uint32_t generation = 0;
  float unitsPerEm = 1000;

  ~Face() {
    // The shaper reads from the face without owning it, so it goes first.
    hb_buffer_destroy(buffer);
    if (shaper) hb_font_destroy(shaper);
    if (face) FT_Done_Face(face);
  }
};

Result<std::shared_ptr<Font>> Font::Load(const std::string& path, int index) {
  std::shared_ptr<Font> font(new Font);
  font->face_ = std::make_unique<Face>();
  auto& face = *font->face_;
  if (FT_New_Face(Library::Get().library, path.c_str(), index, &face.face) || !FT_IS_SCALABLE(face.face)) {
    return Failure{path + ": is no font that can be used"};
  }
  face.unitsPerEm = float(face.face->units_per_EM);
  // At 72 dpi this makes one pixel equal to one font unit. The table functions set below read
  // advances from the file itself, so the sizes that Picture sets on the same face later do not
  // disturb shaping.
  FT_Set_Char_Size(face.face, face.face->units_per_EM * 64, 0, 72, 72);
  face.shaper = hb_ft_font_create(face.face, nullptr);
  hb_font_set_scale(face.shaper, face.face->units_per_EM, face.face->units_per_EM);
  hb_ot_font_set_funcs(face.shaper);
  font->name_ = std::string(face.face->family_name ? face.face->family_name : "") + " " +
                (face.face->style_name ? face.face->style_name : "");
  // Only version 2 and later of this table holds the height of capitals; otherwise the default of
  // 0.7 stays. 1409 of 2048 units gives 0.688.
  const auto* table = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face.face, FT_SFNT_OS2));
  if (table && table->version >= 2 && table->sCapHeight > 0)
    font->capHeight_ = float(table->sCapHeight) / face.unitsPerEm;
  return font;
}

Font::~Font() = default;

void Font::AddFallback(std::shared_ptr<Font> font) {
  // A font that held itself would never be freed.
  if (font && font.get() != this && std::find(fallbacks_.begin(), fallbacks_.end(), font) == fallbacks_.end()) {
    fallbacks_.push_back(std::move(font));
  }
}

bool Font::Has(char32_t letter) const {
  return FT_Get_Char_Index(face_->face, letter) != 0;
}

void Font::Shape(std::string_view text, std::size_t from, std::size_t to, bool leftwards, std::vector<Glyph>& out) {
  auto* buffer = face_->buffer;
  hb_buffer_reset(buffer);
  // The whole text goes in with the run's bounds, so that joined scripts see the neighbours beyond
  // them, and clusters come out as bytes of the whole text.
  hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(from), int(to - from));
  hb_buffer_guess_segment_properties(buffer);
  hb_buffer_set_direction(buffer, leftwards ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_shape(face_->shaper, buffer, nullptr, 0);
  unsigned count = 0;
  const auto* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const auto* places = hb_buffer_get_glyph_positions(buffer, &count);
  const float scale = 1 / face_->unitsPerEm;
  for (unsigned i = 0; i < count; ++i) {
    out.push_back({glyphs[i].codepoint, glyphs[i].cluster, float(places[i].x_advance) * scale,
                   float(places[i].x_offset) * scale, float(places[i].y_offset) * scale});
  }
  // HarfBuzz gives a leftward run from left to right; turned round it is in reading order.
  if (leftwards) std::reverse(out.end() - count, out.end());
}

const Font::Image& Font::Picture(std::uint32_t glyph, float size, float outline, int quarter) {
  auto& face = *face_;
  auto& box = PaintBox::Shared();
  // Images belong to one generation of the box. A new one drops them all, and with them the
  // references returned earlier.
  if (face.generation != box.Generation()) {
    face.images.clear();
    face.generation = box.Generation();
  }
  // Sizes and outlines by quarters of a pixel.
  const auto quarters = [](float value) { return std::uint64_t(std::lround(value * 4)); };
  // Glyph in the low 24 bits, then 2 bits for the quarter (0 to 3), 14 for the outline, the size
  // on top. Size 12.3 becomes 49 quarters and is painted at 12.25.
  const std::uint64_t key = quarters(size) << 40 | quarters(outline) << 26 | std::uint64_t(quarter) << 24 | glyph;
  const auto [found, fresh] = face.images.try_emplace(key);
  Image& image = found->second;
  // An entry left empty by a blank or a failed load is found here too and not tried again.
  if (!fresh) return image;

  FT_Set_Char_Size(face.face, 0, FT_F26Dot6(quarters(size) * 16), 72, 72);
  FT_Glyph shape = nullptr;
  if (FT_Load_Glyph(face.face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
      FT_Get_Glyph(face.face->glyph, &shape)) {
    return image;
  }
  if (outline > 0 && shape->format == FT_GLYPH_FORMAT_OUTLINE) {
    auto* stroker = Library::Get().stroker;
    FT_Stroker_Set(stroker, FT_Fixed(quarters(outline) * 16), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes only the outer border, which filled gives the whole letter grown, and replaces the
    // glyph by it.
    FT_Glyph_StrokeBorder(&shape, stroker, false, true);
  }
  FT_Vector shift{quarter * 16, 0};
  // On success the glyph is replaced by its bitmap, on failure it stays; FT_Done_Glyph below frees
  // whichever is left.
  if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &shift, true)) {
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
    const auto& bitmap = drawn->bitmap;
    if (bitmap.width && bitmap.rows) {
      std::vector<std::uint8_t> alpha(std::size_t(bitmap.width) * bitmap.rows);
      for (unsigned y = 0; y < bitmap.rows; ++y) {
        std::copy_n(bitmap.buffer + std::ptrdiff_t(y) * bitmap.pitch, bitmap.width,
                    &alpha[std::size_t(y) * bitmap.width]);
      }
      image.sprite = box.Add(int(bitmap.width), int(bitmap.rows), alpha.data());
      image.left = float(drawn->left);
      image.top = float(drawn->top);
    }
  }
  FT_Done_Glyph(shape);
  return image;
}

}  // namespace engine
