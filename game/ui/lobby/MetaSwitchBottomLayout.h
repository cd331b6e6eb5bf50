#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"

namespace engine {
class SceneObject;
}

namespace UIModule {

// A tab, as the bar knows it.
class IMetaSwitchBtn {
 public:
  virtual const std::string& MetaInfoId() const = 0;
  virtual engine::SceneObject& RectTransform() const = 0;
  virtual void UpdateSelected(std::string_view selectedId) = 0;

 protected:
  ~IMetaSwitchBtn() = default;
};

// Places the tabs below the lobby's pages, the thin lines between them and the field that marks one of them. All places
// follow from how far the pages are scrolled, counted in pages, so the bar goes with the finger.
class MetaSwitchBottomLayout : public engine::Tracked {
 public:
  static constexpr float ButtonWidth = 215, ButtonHeight = 210;
  // The marking field: at rest, between two tabs, and when it arrives.
  static constexpr float SelectedLineFocusedWidth = 265, SelectedLineMovingWidth = 215;
  static constexpr float SelectedLinePulseStartWidth = 235;
  // How far the other tabs make room.
  static constexpr float FocusPushOffset = 25;

  // The field may be missing.
  MetaSwitchBottomLayout(engine::SceneObject* bottomRoot, engine::SceneObject* selectedLine);

  // From left to right, as the pages lie. A tab that was marked before is marked now.
  void SetButtons(std::vector<IMetaSwitchBtn*> buttons);
  // None for an id that no tab has.
  void UpdateSelected(std::string_view selectedId);
  void UpdateByProgress(float pageProgress);
  // The place of a tab; of the marked one for an empty id, and 0 when there is none.
  float GetProgressByMetaId(std::string_view metaId) const;
  // Where a tab's middle lies.
  float GetPushedButtonCenterX(int index, float parentWidth, float pageProgress) const;

 private:
  int Count() const { return static_cast<int>(buttons_.size()); }
  int IndexOf(std::string_view metaId) const;
  void ApplySelectedState();
  void MakeDividers();
  void ShowDividers();
  void PlaceSelectedLine(float pageProgress, float left, float right);
  void PlaySelectedLineFocus();

  engine::Ref<engine::SceneObject> bottomRoot_, selectedLine_;
  std::vector<IMetaSwitchBtn*> buttons_;
  std::vector<engine::SceneObject*> dividers_;
  engine::Tween focusTween_;
  float focusWidth_ = SelectedLineFocusedWidth;
  std::string selectedId_;
  int selectedIndex_ = -1;
  // Below zero until something has been placed.
  float lastProgress_ = -1;
};

}  // namespace UIModule
