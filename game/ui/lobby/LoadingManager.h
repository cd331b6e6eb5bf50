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
  // In builds for testers, whose settings open the upload, the game waits here until the tester has sent what there is
  // to send and begins it. Otherwise done at once.
  engine::Task<> Init() override;
  // The tester has begun the game.
  bool BeginStartGame = false;

  // Shows the loading screen, the scene's "LoadingPanel", and begins.
  engine::Task<> StartLoading();
  // Lets the bar go further, to 0.7 at most; everything beyond that follows from events.
  void AddCurrentMaxProgress(float progress);
  // A newcomer's first battle begins before it has gone.
  bool IsScreenShown() const;
  // The game's managers are up.
  bool IsLoadingCompleted = false;

  // The copy of a record on this device, by its full name; empty when there is none.
  std::string GetFilePath(std::string_view key) const;
  std::string GetData(std::string_view key) const;

  // While one exists, the loading screen waits for what the key's text names. After a while the screen says so and
  // offers to start again; at once, when a failure ends the wait.
  class Waiting {
   public:
    explicit Waiting(std::string_view key);
    ~Waiting();
    // From here on it waits for something else.
    void Now(std::string_view key);
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;

   private:
    int id_, exceptions_;
  };

  void OnTick() override;

 private:
  engine::Task<> Load();
  void StartGame() { BeginStartGame = true; }
  void Show(float progress);
  void Log(std::string_view text) const;

  struct Wait {
    int id;
    std::string key;
    double since;
    bool failed = false;
  };
  std::vector<Wait> waits_;
  // Since when the player's account does not let him in; 0 while it does.
  double refusedSince_ = 0;

  engine::Ref<UIModule::LoadingPanel> loadingPanel_;
  float currentMaxProgress_ = 0.2f;
};

}  // namespace LoadingModule
