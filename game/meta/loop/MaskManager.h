#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace UIFramework {
class UIPanel;
}

namespace GameModule {

// Keeps the player from tapping anything while at least one key is held. Keys are names (MaskPanelKeys), not counters:
// a release drops everybody who holds that key.
class MaskManager : public ToolModule::ManagerBase<MaskManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // With the icon the player sees that something is loading.
  void ShowMask(std::string_view key, bool showLoadingIcon);
  // The last release also waits for the connection, if there is none.
  void HideMask(std::string_view key);
  void HideMaskImmediately(std::string_view key);
  // Also false while it only waits for the connection.
  bool IsHeld() const { return !allMaskKey.empty(); }
  // Without the icon, as long as this lives.
  class Hold {
   public:
    explicit Hold(std::string_view key) : key_(key) { Instance().ShowMask(key, false); }
    Hold(const Hold&) = delete;
    ~Hold() {
      if (MaskManager* masks = Existing()) masks->HideMask(key_);
    }

   private:
    const std::string key_;
  };

 private:
  struct MaskData {
    std::string key;
    bool showLoadingIcon;
  };

  engine::Task<> Open();
  engine::Task<> CloseWhenConnected();
  void Release(std::string_view key);
  void SetLoadingIconActive();

  engine::Ref<UIFramework::UIPanel> maskPanel;
  std::vector<MaskData> allMaskKey;
};

}  // namespace GameModule
