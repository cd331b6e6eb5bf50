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

  // With the icon the player sees that something is loading. While another mask shows, it comes with the next release.
  void ShowMask(std::string_view key, bool showLoadingIcon);
  // The last release also waits for the connection, if there is none.
  void HideMask(std::string_view key);
  void HideMaskImmediately(std::string_view key);
  // Also false while it only waits for the connection.
  bool IsHeld() const { return !allMaskKey.empty(); }
  // The mask as long as this lives: around a wait, however that ends. Its end takes only its own share, also of a key
  // that others hold; HideMask(key) still ends it earlier.
  class Hold {
   public:
    explicit Hold(std::string_view key, bool showLoadingIcon = false);
    Hold(const Hold&) = delete;
    ~Hold() { Release(false); }
    // Before its scope ends; also without a connection.
    void HideImmediately() { Release(true); }

   private:
    void Release(bool immediately);
    // The manager is another one after a restart.
    engine::Ref<MaskManager> masks_;
  };

 private:
  struct MaskData {
    std::string key;
    bool showLoadingIcon;
    const Hold* holder = nullptr;
  };

  void Add(MaskData mask);

  engine::Task<> Open();
  engine::Task<> CloseWhenConnected();
  // What is left over goes by the key, or by its holder.
  template <class Test>
  void Release(const Test& test, bool immediately);
  void SetLoadingIconActive();

  engine::Ref<UIFramework::UIPanel> maskPanel;
  std::vector<MaskData> allMaskKey;
};

}  // namespace GameModule
