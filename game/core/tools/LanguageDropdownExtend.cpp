/*
 * Fills a dropdown with the languages of the shared Localisation and gives the labels the fonts of
 * those languages. An option's index serves at once for Languages(), for the "LanguageName" term
 * and for the default font term, so the three must share one order. OnCreated sets the options,
 * starts listening, sets the current value silently and then calls the handler itself; later
 * choices reach the same handler. Rows of the open list get their fonts as CreateItem makes them,
 * and DropdownStateChanged follows the making and removal of the blocker.
 */
#include "game/core/tools/LanguageDropdownExtend.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Label.h"
#include "game/core/tools/LocalizationFontTermHelper.h"

namespace LocalizationModule {

using engine::Localisation;
using engine::SceneObject;

namespace {

// False when the language has no letters of its own.
bool SetLettersOf(engine::Label* text, int language) {
  const auto* fonts = Localisation::Shared().Term(LocalizationFontTermHelper::DefaultFontTerm);
  if (!fonts || language < 0 || language >= static_cast<int>(fonts->size())) return false;
  // A missing label still gives true: the result speaks only of the font entry, so
  // HandleValueChanged does not warn about an absent caption.
  if (text) text->SetFont((*fonts)[language]);
  return true;
}

}  // namespace

void LanguageDropdownExtend::OnCreated() {
  const Localisation& words = Localisation::Shared();
  std::vector<std::string> names;
  const auto* own = words.Term("LanguageName");
  for (std::size_t i = 0; i < words.Languages().size(); ++i) {
    names.push_back(own && !(*own)[i].empty() ? (*own)[i] : words.Languages()[i].name);
  }
  SetOptions(std::move(names));
  OnChange().Add(this, &LanguageDropdownExtend::HandleValueChanged);
  if (words.Languages().empty()) return;
  // Set silently so that the starting value is not told as a choice; the caption still needs its
  // font, hence the direct call below.
  SetValueSilently(words.CurrentIndex());
  HandleValueChanged(words.CurrentIndex());
}

void LanguageDropdownExtend::HandleValueChanged(int index) {
  const SceneObject* caption = Object().Find("Label");
  if (!SetLettersOf(caption ? caption->Get<engine::Label>() : nullptr, index)) {
    engine::Log::Warning("Invalid font term data or index: " + std::to_string(index));
  }
}

SceneObject* LanguageDropdownExtend::CreateItem(SceneObject& original, const std::string& option, int index) {
  SceneObject* item = Dropdown::CreateItem(original, option, index);
  if (item) SetLettersOf(item->GetBelow<engine::Label>(true), index);
  return item;
}

SceneObject* LanguageDropdownExtend::CreateBlocker(SceneObject& panel) {
  SceneObject* blocker = Dropdown::CreateBlocker(panel);
  DropdownStateChanged(true);
  return blocker;
}

void LanguageDropdownExtend::DestroyBlocker() {
  Dropdown::DestroyBlocker();
  DropdownStateChanged(false);
}

}  // namespace LocalizationModule
