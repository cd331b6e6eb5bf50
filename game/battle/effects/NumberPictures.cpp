#include "game/battle/effects/NumberPictures.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiSources.h"
#include "game/battle/effects/FloatingTextManager.h"

namespace GameModule {

using engine::Vec2;

namespace {

constexpr int kPageWidth = 1024, kPageHeight = 1024;
constexpr Vec2 kBox{60, 60};
// They pop up larger than they stay.
constexpr float kSharp = 1.4f;

}  // namespace

NumberPictures::Letter& NumberPictures::LetterOf(char character) {
  Letter& letter = letters_[static_cast<unsigned char>(character) & 127];
  if (letter.width > 0) return letter;
  const FloatingTextConfig& style = FloatingTextManager::floatingTextConfig;
  letter.text.Set({&character, 1},
                  {.font = engine::UiSources::FindFont(""),
                   .size = kLetters,
                   .outline = style.outlineWidth * kLetters / style.fontSize,
                   .outlineColour = style.outlineColor,
                   .wrap = false,
                   .markup = false},
                  kBox);
  letter.width = std::max(letter.text.Preferred().x, 1.f);
  return letter;
}

void NumberPictures::StartOver() {
  pictures_.clear();
  // As the pages of bars: two that take turns.
  std::swap(page_, before_);
  if (!page_ || page_.use_count() > 1) page_ = engine::Texture::Canvas(kPageWidth, kPageHeight);
  isClear_ = false;
  room_ = {kPageWidth, kPageHeight};
  paintedBy_ = engine::Graphics::Generation();
  paintedFor_ = pixels_ * kSharp;
}

void NumberPictures::Begin(float pixels) {
  // While the view comes nearer, the pictures grow; when it rests, they are painted as it wants them.
  const bool rests = pixels == pixels_;
  pixels_ = pixels;
  if (!page_ || paintedBy_ != engine::Graphics::Generation() || (rests && paintedFor_ != pixels * kSharp)) StartOver();
}

const engine::Sprite& NumberPictures::Of(std::string_view text, engine::Colour ink, engine::DrawList& list) {
  Key key{.ink = engine::DrawList::Pack(ink)};
  std::copy_n(text.data(), std::min(text.size(), key.text.size()), key.text.data());
  if (const auto known = pictures_.find(key); known != pictures_.end()) return known->second;

  const float spacing = FloatingTextManager::floatingTextConfig.characterSpacing;
  float across = 0;
  for (const char c : text) across += LetterOf(c).width * spacing;
  // Outlines reach beyond the letters. Digits and small words have nothing below the line: what is clear costs time,
  // too.
  const int width = static_cast<int>(std::ceil((across + 0.1f * kLetters) * paintedFor_)) + 2,
            height = static_cast<int>(std::ceil(0.85f * kLetters * paintedFor_)) + 2;
  int x = 0, y = 0;
  if (!room_.Place(width, height, x, y)) {
    StartOver();
    room_.Place(width, height, x, y);
  }
  // The canvas counts upwards, sprites from the top.
  const Vec2 middle{float(x) + float(width) / 2, float(kPageHeight - y) - float(height) / 2};
  engine::DrawList& painter = list.Into(page_);
  if (!std::exchange(isClear_, true)) painter.Wipe();
  float at = -across / 2;
  for (const char c : text) {
    Letter& letter = LetterOf(c);
    painter.SetTransform(engine::Transform2::Move(middle + Vec2{at + letter.width / 2, 0} * paintedFor_) *
                         engine::Transform2::Scale({paintedFor_, paintedFor_}));
    letter.text.Draw(painter, kBox * -0.5f, {.colour = ink});
    at += letter.width * spacing;
  }
  return pictures_.emplace(key, engine::Sprite{page_, float(x), float(y), float(width), float(height)}).first->second;
}

}  // namespace GameModule
