#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <memory_resource>
#include <string_view>
#include <unordered_map>

#include "engine/base/Colour.h"
#include "engine/render/Shelves.h"
#include "engine/render/Sprite.h"
#include "engine/text/Text.h"

namespace engine {
class DrawList;
}

namespace GameModule {

// The short texts that fly up from whoever is hit, each painted once in its colour: under a rain of fire there are a
// thousand of them, which the software driver copies several times faster than it tints their letters.
class NumberPictures {
 public:
  // Letters are laid out at this size.
  static constexpr float kLetters = 40;

  // Before the first one of a frame: how many pixels a letter's unit takes, while it neither grows nor shrinks.
  void Begin(float pixels);
  // Its middle stands where the text's does. Painted on the way into the list, if it is a new one.
  const engine::Sprite& Of(std::string_view text, engine::Colour ink, engine::DrawList& list);
  // For one pixel of a picture.
  float Enlarged() const { return pixels_ / paintedFor_; }

 private:
  struct Letter {
    engine::Text text;
    float width = 0;
  };
  struct Key {
    std::array<char, 12> text{};
    std::uint32_t ink = 0;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& key) const {
      return std::hash<std::string_view>()({key.text.data(), key.text.size()}) ^ key.ink * 0x9e3779b97f4a7c15u;
    }
  };
  // Laid out once each.
  Letter& LetterOf(char character);
  void StartOver();

  std::array<Letter, 128> letters_;
  // And the one before it.
  std::shared_ptr<engine::Texture> page_, before_;
  bool isClear_ = false;
  engine::Shelves room_{0, 0};
  unsigned paintedBy_ = 0;
  float pixels_ = 1, paintedFor_ = 0;
  std::pmr::unsynchronized_pool_resource memory_;
  std::pmr::unordered_map<Key, engine::Sprite, Hash> pictures_{1024, &memory_};
};

}  // namespace GameModule
