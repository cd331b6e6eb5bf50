#pragma once

#include "game/ui/bindings/GiftBtnComponents.h"
#include "game/ui/framework/AssetLoads.h"

namespace UIModule {

// A small button with a picture and its name below. While a time runs out, that stands over the picture's lower edge,
// and the name that the layout gives it below.
class GiftBtn : public GiftBtnComponents {
 public:
  bool ShowCutDowning() const;
  void HideCutDown();
  void UpdateName(std::string_view text);
  void UpdateCutDown(std::string_view timeStr);
  // A picture, or one that moves; the newest call decides what is seen.
  void UpdateIcon(std::string path) { Load(std::move(path), false).Forget(); }
  void UpdateSpine(std::string path) { Load(std::move(path), true).Forget(); }

  void OnCreated() override { HideCutDown(); }

 private:
  engine::Task<> Load(std::string path, bool moves);

  UIFramework::AssetLoads loads_;
  // What is seen, or about to be.
  std::string shown_;
};

}  // namespace UIModule
