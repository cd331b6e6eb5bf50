#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace UIModule {
class LoadingPanel;
}

namespace LoadingModule {

// Runs the loading screen until every manager is up. The bar follows what the launcher has done so far.
class LoadingManager : public ToolModule::ManagerBase<LoadingManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Shows the loading screen, the scene's "LoadingPanel", and begins.
  engine::Task<> StartLoading();
  // Lets the bar go further, to 0.7 at most; everything beyond that follows from events.
  void AddCurrentMaxProgress(float progress);
  // The game's managers are up.
  bool IsLoadingCompleted = false;

  // While one exists, the loading screen waits for what the key's text names. After a while the screen says so and
  // offers to start again; at once, when a failure ends the wait.
  class Waiting {
   public:
    explicit Waiting(std::string_view key);
    ~Waiting();
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;

   private:
    int id_, exceptions_;
  };

  void OnTick() override;

 private:
  engine::Task<> Load();
  void Show(float progress);
  void Log(std::string_view text) const;

  struct Wait {
    int id;
    std::string key;
    double since;
    bool failed = false;
  };
  std::vector<Wait> waits_;

  engine::Ref<UIModule::LoadingPanel> loadingPanel_;
  float currentMaxProgress_ = 0.2f;
};

}  // namespace LoadingModule
