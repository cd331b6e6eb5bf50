/*
 * Turns rows of the catalogue's lists into clips, particle layers and part looks for the renderer.
 * An asset's properties name the rows, Row fetches their fields as text or number, and the
 * functions fill the settings from them. A layer row leads on to a drift row, which tells how its
 * specks fly. Names without a fitting row are passed over, and a missing field reads as empty text
 * or 0.
 */
#include "engine/assets/Templates.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/assets/Pictures.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

// A row of a list, its fields by name.
class Row {
 public:
  // Finds the row by its first cell, exactly as written. It points into the lists, so they must
  // stay unchanged while the Row is in use.
  Row(const NameLists& lists, std::string_view list, std::string_view name) : list_(lists.Find(list)) {
    if (!list_) return;
    const auto row = std::find_if(list_->rows.begin(), list_->rows.end(), [&](const auto& r) { return r[0] == name; });
    row_ = row == list_->rows.end() ? nullptr : &*row;
  }
  explicit operator bool() const { return row_ != nullptr; }
  std::string_view Text(std::string_view field) const {
    if (!row_) return {};
    const auto column = std::find(list_->fields.begin(), list_->fields.end(), field);
    return column == list_->fields.end() ? std::string_view{} : (*row_)[std::size_t(column - list_->fields.begin())];
  }
  float Number(std::string_view field) const { return std::strtof(std::string(Text(field)).c_str(), nullptr); }

 private:
  const NameLists::List* list_;
  const std::vector<std::string>* row_ = nullptr;
};

// "#rrggbb", or by how many percent the effect's own colour is lightened, or darkened.
Colour Shade(std::string_view shade, Colour own) {
  // With an own value of 0.2, "25" gives 0.4 and "-50" gives 0.1. Empty text, or a "#" colour that
  // cannot be parsed, counts as 0 percent and leaves the own colour.
  if (const auto fixed = shade.starts_with('#') ? Colour::Parse(shade) : std::nullopt) return *fixed;
  const float part = std::strtof(std::string(shade).c_str(), nullptr) / 100;
  return part < 0 ? Lerp(own, {0, 0, 0}, -part) : Lerp(own, {1, 1, 1}, part);
}

ParticleLayer LayerOf(const Row& layer, Colour own, const Pictures& pictures) {
  const Row drift(pictures.Keys().Lists(), "drift", layer.Text("drift"));
  const float speed = drift.Number("speed"), spin = drift.Number("spin");
  const float life = layer.Number("life"), size = layer.Number("size");
  ParticleSettings once;
  once.sprite = pictures.Find("speck/" + std::string(layer.Text("speck")));
  once.duration = life;
  once.burst = int(layer.Number("count"));
  once.radius = drift.Number("radius");
  once.spread = drift.Number("spread");
  // A single one is as large as it was told.
  const float vary = once.burst > 1 ? 0.3f : 0;
  // With more than one speck, a life of 2 spreads over 1.4 to 2, and a size of 10 over 7 to 13.
  once.life = {life * (1 - vary), life};
  once.speed = {speed * 0.4f, speed};
  once.size = {size * (1 - vary), size * (1 + vary)};
  once.turn = {-spin / 4, spin / 4};
  once.spin = {-spin, spin};
  // A positive pull in the list acts towards negative y.
  once.pull = {0, -drift.Number("pull"), 0};
  once.drag = drift.Number("drag");
  once.start = Shade(layer.Text("from"), own);
  once.end = Shade(layer.Text("to"), own);
  // Any text in the field switches this on, whatever it says; "goes" below works the same way.
  once.lying = !drift.Text("lies").empty();
  once.sizeAtEnd = drift.Number("end");
  once.fadeOut = 0.4f;

  constexpr int kMostInTheAir = 100;
  // Copied once the shared settings are complete; what is set after this line holds only for the
  // layer that plays on.
  ParticleSettings on = once;
  on.loop = true;
  // Specks come by rate in place of one burst.
  on.burst = 0;
  on.rate = layer.Number("stream");
  on.most = kMostInTheAir;
  on.attached = !drift.Text("goes").empty();
  on.fadeIn = 0.25f;
  return {once, on};
}

// The index becomes a Clip::Motion in ClipsOf, so the order must follow that enum.
constexpr std::array<std::string_view, 6> kMotions{"stand", "walk", "strike", "fall", "rise", "cast"};

}  // namespace

std::vector<Clip> ClipsOf(const Asset& figure, const Pictures& pictures) {
  std::vector<Clip> clips;
  for (const std::string_view name : Split(figure.Get("clips"), ',')) {
    const Row row(pictures.Keys().Lists(), "movement", name);
    // A name without a row has an empty motion, which is not in the list, so it is left out like
    // an unknown motion.
    const auto motion = std::find(kMotions.begin(), kMotions.end(), row.Text("motion"));
    if (motion != kMotions.end()) {
      clips.push_back({std::string(name), Clip::Motion(motion - kMotions.begin()), row.Number("length"),
                       !row.Text("loop").empty(), row.Number("strength")});
    }
  }
  return clips;
}

std::vector<ParticleLayer> LayersOf(const Asset& effect, const Pictures& pictures) {
  const NameLists& lists = pictures.Keys().Lists();
  Colour own = Colour::Parse(effect.Get("colour")).value_or(Colour{});
  if (const NameLists::List* hues = lists.Find("hue")) {
    // A hue that the effect's name speaks of goes before its "colour" property. The colour is the
    // last cell of the hue's row; if it cannot be parsed, the property's colour stays.
    const int hue = NameLists::Speaks(*hues, effect.Get("name"));
    if (hue >= 0) own = Colour::Parse(hues->rows[std::size_t(hue)].back()).value_or(own);
  }
  std::vector<ParticleLayer> layers;
  for (const std::string_view name : Split(effect.Get("layers"), ',')) {
    if (const Row layer(lists, "layer", name); layer) layers.push_back(LayerOf(layer, own, pictures));
  }
  return layers;
}

PartLooks LooksOfPart(std::string_view name, const Pictures& pictures) {
  const Row part(pictures.Keys().Lists(), "part", name);
  if (!part) return {};
  // A makeshift effect with just the two properties that the part's row supplies, so that LayersOf
  // does the rest.
  Asset effect;
  effect.properties = {{"colour", std::string(part.Text("colour"))}, {"layers", std::string(part.Text("layer"))}};
  return {LayersOf(effect, pictures), pictures.Find(part.Text("missile")), !part.Text("hidden").empty()};
}

std::vector<std::string> PartsOf(const Asset& thing) {
  const std::string_view parts = thing.Get("parts");
  // Settled before Split, so that no empty path can come out.
  if (parts.empty()) return {};
  const std::vector<std::string_view> pieces = Split(parts, ';');
  // Copies, so the paths do not depend on the asset's text.
  return {pieces.begin(), pieces.end()};
}

}  // namespace engine
