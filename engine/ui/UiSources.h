#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Result.h"
#include "engine/render/Sprite.h"

namespace engine {

class Font;
class Pictures;
class SkeletalData;

// Where panels find what their layouts name. Names without an answer show nothing.
struct UiSources {
  std::function<Sprite(std::string_view name)> sprite;
  std::function<std::shared_ptr<const SkeletalData>(std::string_view key)> skeletal;
  std::function<std::shared_ptr<Font>(std::string_view name)> font;
  // The text of a term in the present language.
  std::function<std::string(std::string_view term)> text;

  // Everything that the build has drawn; none before Open.
  std::shared_ptr<const Pictures> pictures;

  static UiSources& Shared();

  // All that the build has packed into its folder of assets: pictures, letters, layouts. Texts stay as they were set.
  static Result<> Open(const std::string& folder);
  // By its code; for letters that languages write differently. Texts made from now on follow.
  static void SetLanguage(const std::string& code);
  // The letters of a language, or of the present one; none before Open.
  static std::shared_ptr<Font> LettersOf(const std::string& code = {});

  static Sprite FindSprite(std::string_view name);
  static std::shared_ptr<const SkeletalData> FindSkeletal(std::string_view key);
  static std::shared_ptr<Font> FindFont(std::string_view name);
  static std::string FindText(std::string_view term);
};

}  // namespace engine
