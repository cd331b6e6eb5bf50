#pragma once

#include "game/ui/bindings/LoadingPanelComponents.h"

namespace UIModule {

// The screen from the first frame until the game is ready. It drives nothing by itself; see LoadingManager. Builds for
// testers show a box in it, from which they send their progress to the developer.
class LoadingPanel : public LoadingPanelComponents {
 public:
  // Until then, progress is ignored.
  void SetProgressBarActive(bool active) { isProgressBarActive_ = active; }
  // A number from 0 to 1.
  void UpdateInfo(const PanelArgs& args) override;
  // Tells why it takes so long, with a button to start again.
  // With what the button to start again says.
  void ShowWait(std::string_view text, const char* button = "Loading_TryAgain");
  void HideWait();
  void ShowTesterBox();

  void OnCreated() override;
  void OnTick() override;
  void OnButtonExtendAgainBtnClicked() override;
  void OnButtonExtendPlayerFeedbackBtnClicked() override;
  void OnButtonExtendBtnCopyDeviceIdClicked() override;
  void OnButtonExtendBtnUploadTestStartGameClicked() override;
  void OnButtonExtendBtnCopyZandorIdClicked() override;

 private:
  engine::Task<> Dress();
  engine::Task<> LoadSeasonSpine(int season);
  engine::Task<> LoadSeasonPicture(int season);

  // --- The testers' box
  void LoginSuccess();
  engine::Task<> LoginDefeat();
  void RequestUploadData() { ShowUpload(true, "Uploading...", 0); }
  void RequestComplete() { ShowUpload(true, "Uploading...", 0.5f); }
  void UploadSuccess() { ShowUpload(false, "Upload completed.", 1); }
  void UploadDefeat() { ShowUpload(false, "Upload failed", 0); }
  void ShowUpload(bool busy, const char* state, float progress);
  void UploadData();

  bool isProgressBarActive_ = false, loginSuccess_ = false, uploadIng_ = false;
  // The text as the layout has it; its last three characters are dots.
  std::string loadingText_;
  float sinceLastDot_ = 0;
  int dotNumber_ = 1;
};

}  // namespace UIModule
