#include "engine/assets/Templates.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/assets/Pictures.h"

namespace engine {

namespace {

// A row of a list, its fields by name.
class Row {
 public:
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

std::vector<std::string> Pieces(std::string_view text, char between) {
  std::vector<std::string> pieces;
  while (!text.empty()) {
    const std::size_t end = std::min(text.find(between), text.size());
    if (end > 0) pieces.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return pieces;
}

constexpr std::array<std::string_view, 6> kMotions{"stand", "walk", "strike", "fall", "rise", "cast"};

}  // namespace

std::vector<Clip> ClipsOf(const Asset& figure, const Pictures& pictures) {
  std::vector<Clip> clips;
  for (const std::string& name : Pieces(figure.Get("clips"), ',')) {
    const Row row(pictures.Keys().Lists(), "movement", name);
    const auto motion = std::find(kMotions.begin(), kMotions.end(), row.Text("motion"));
    if (motion != kMotions.end()) {
      clips.push_back({name, Clip::Motion(motion - kMotions.begin()), row.Number("length"), !row.Text("loop").empty(),
                       row.Number("strength")});
    }
  }
  return clips;
}

ParticleSettings ParticlesOf(const Asset& effect, const Pictures& pictures) {
  const auto number = [&](std::string_view name) {
    return std::strtof(std::string(effect.Get(name)).c_str(), nullptr);
  };
  const Row drift(pictures.Keys().Lists(), "drift", effect.Get("drift"));
  const float speed = drift.Number("speed"), spin = drift.Number("spin"), life = number("life"), size = number("size");
  ParticleSettings settings;
  settings.sprite = pictures.Find(effect.Get("picture"));
  settings.duration = life;
  settings.burst = int(number("count"));
  settings.radius = drift.Number("radius");
  settings.spread = drift.Number("spread");
  settings.life = {life * 0.7f, life};
  settings.speed = {speed * 0.5f, speed};
  settings.size = {size * 0.7f, size * 1.2f};
  settings.turn = {-spin / 4, spin / 4};
  settings.spin = {-spin, spin};
  settings.pull = {0, -drift.Number("pull"), 0};
  settings.drag = drift.Number("drag");
  settings.start = settings.end = Colour::Parse(effect.Get("colour")).value_or(Colour{});
  settings.sizeAtEnd = drift.Number("end");
  return settings;
}

PartLooks LooksOfPart(std::string_view name, const Pictures& pictures) {
  const Row part(pictures.Keys().Lists(), "part", name);
  const Row looks(pictures.Keys().Lists(), "effect", part.Text("looks"));
  if (!looks) return {};
  Asset effect;
  for (const char* field : {"colour", "drift", "count", "life", "size"}) effect.properties[field] = looks.Text(field);
  effect.properties["picture"] = "speck/" + std::string(looks.Text("speck"));
  return {ParticlesOf(effect, pictures), !part.Text("hidden").empty()};
}

std::vector<std::string> PartsOf(const Asset& thing) {
  return Pieces(thing.Get("parts"), ';');
}

}  // namespace engine
