#pragma once

#include "engine/ui/Dropdown.h"

namespace LocalizationModule {

// Offers all languages, each by its own name and in its own letters. Choosing one only tells; whoever listens changes
// the language.
class LanguageDropdownExtend : public engine::Dropdown {
 public:
  // The list has opened, or closed.
  engine::Callbacks<bool> DropdownStateChanged;

  void OnCreated() override;

 protected:
  engine::SceneObject* CreateItem(engine::SceneObject& original, const std::string& option, int index) override;
  engine::SceneObject* CreateBlocker(engine::SceneObject& panel) override;
  void DestroyBlocker() override;

 private:
  void HandleValueChanged(int index);
};

}  // namespace LocalizationModule
