/*
 * Draws the loading screen: a bar with its percentage, moving dots, the season's background, the
 * box for a long wait and the testers' upload box. Progress and waiting texts are pushed in
 * through UpdateInfo and ShowWait, while OnTick moves only the dots. OnCreated starts the
 * background work, which waits by itself for the managers it needs. Login and upload events set
 * loginSuccess_ and uploadIng_, and these two decide whether a tester's click may send the
 * records.
 */
#include "game/ui/lobby/LoadingPanel.h"

#include "engine/assets/Skeletal.h"
#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/json/Json.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "game/backend/services/game/HttpServerManager.h"
#include "game/core/tools/GZipTool.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/LoadingBackgroundPaths.h"
#include "game/ui/lobby/LoadingManager.h"

PANEL_CLASS(UIModule, LoadingPanel);

namespace UIModule {

using AssetsModule::AssetsManager;
using SDKModule::HttpServerManager;
using StrConstants::LoadingBackgroundPaths;

void LoadingPanel::OnCreated() {
  // Kept before OnTick first shortens the label, since every later step is cut from this full
  // text.
  loadingText_ = LabelLoadingText()->GetText();
  ImageProgressImg()->SetFill(0);
  LabelTxtDeviceIDDes()->SetText(engine::Device::Facts().id);

  EventManager& events = EventManager::Instance();
  events.StartListening(Events::LoginSuccess, this, &LoadingPanel::LoginSuccess);
  events.StartListening(Events::LoginDefeat, this, &LoadingPanel::LoginDefeat);
  events.StartListening(Events::RequestUploadData, this, &LoadingPanel::RequestUploadData);
  events.StartListening(Events::RequestComplete, this, &LoadingPanel::RequestComplete);
  events.StartListening(Events::UploadSuccess, this, &LoadingPanel::UploadSuccess);
  events.StartListening(Events::UploadDefeat, this, &LoadingPanel::UploadDefeat);
  Dress().Forget();
}

// The pictures need the asset manager and the feedback button needs the interface manager, so each
// waits for its own. The two season loads run side by side and don't hold up the button, which
// shows only where a layout for the feedback panel exists.
engine::Task<> LoadingPanel::Dress() {
  co_await engine::Until([] { return AssetsManager::Instance().initcomplete; });
  const int season = GameModule::SeasonManager::GetCurrentSeasonNumber();
  LoadSeasonSpine(season).Forget();
  LoadSeasonPicture(season).Forget();
  co_await engine::Until([] { return UIManager::Instance().initcomplete; });
  ObjectPlayerFeedbackBtn()->SetActive(engine::Layouts::Has(PanelPaths::PlayerFeedbackPanel));
}

// A season without a skeleton leaves the screen as it was. With one, its first clip is played
// under the first of its names; a skeleton without clips is shown but not played.
engine::Task<> LoadingPanel::LoadSeasonSpine(int season) {
  const std::string path = LoadingBackgroundPaths::GetSeasonBackgroundSpinePath(season);
  const auto data = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SkeletalData>(path);
  if (!data) co_return;
  ObjectBGSpine()->SetActive(true);
  SkeletalBGSpine()->SetData(data);
  if (const auto& clips = data->Clips(); !clips.empty()) SkeletalBGSpine()->Play(0, clips.front().names.front(), true);
}

engine::Task<> LoadingPanel::LoadSeasonPicture(int season) {
  const std::string path = LoadingBackgroundPaths::GetSeasonBackgroundSpritePath(season);
  if (const auto sprite = co_await AssetsManager::Instance().LoadAssetOrNone<engine::Sprite>(path)) {
    ImageBG()->SetSprite(*sprite);
  }
}

void LoadingPanel::UpdateInfo(const PanelArgs& args) {
  if (!isProgressBarActive_) return;
  const float progress = args.Get<float>(0);
  ImageProgressImg()->SetFill(progress);
  // Cut, not rounded: 0.456 shows 45%, and 100% appears only once progress reaches 1.
  LabelProgressText()->SetText(std::to_string(engine::TruncateToInt(progress * 100)) + "%");
}

void LoadingPanel::ShowWait(std::string_view text, const char* button) {
  LabelAgainText()->SetTerm(button);
  ObjectWait()->SetActive(true);
  // It may take long: from now on the picture stands still, so that the processor does too.
  SkeletalBGSpine()->SetTimeScale(0);
  LabelWaitText()->SetText(text);
}

void LoadingPanel::HideWait() {
  ObjectWait()->SetActive(false);
}

// Cuts the three dots off the kept text and puts dotNumber_ of them back, so "Loading..." becomes
// "Loading.", then two dots, three, none, and again one. A text shorter than three characters is
// left alone, as the subtraction would go below zero. A long frame still makes a single step,
// because the time starts again from 0.
void LoadingPanel::OnTick() {
  constexpr float kStep = 0.7f;
  constexpr int kDots = 3;
  sinceLastDot_ += engine::Clock::DeltaTime();
  if (sinceLastDot_ <= kStep || loadingText_.size() < kDots) return;
  sinceLastDot_ = 0;
  LabelLoadingText()->SetText(std::string_view(loadingText_).substr(0, loadingText_.size() - kDots + dotNumber_));
  dotNumber_ = (dotNumber_ + 1) % (kDots + 1);
}

void LoadingPanel::OnButtonExtendAgainBtnClicked() {
  LoadingPanelComponents::OnButtonExtendAgainBtnClicked();
  engine::Scene::Load();
}

void LoadingPanel::OnButtonExtendPlayerFeedbackBtnClicked() {
  LoadingPanelComponents::OnButtonExtendPlayerFeedbackBtnClicked();
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::PlayerFeedbackPanel, PanelPaths::NewPlayerFeedbackPanel))
      .Forget();
}

// --- The testers' box

void LoadingPanel::ShowTesterBox() {
  ObjectUploadDataBg()->SetActive(true);
}

void LoadingPanel::OnButtonExtendBtnCopyDeviceIdClicked() {
  LoadingPanelComponents::OnButtonExtendBtnCopyDeviceIdClicked();
  engine::Desktop::Shared().setClipboard(engine::Device::Facts().id);
  TipManager::ShowTip("Copy Success");
}

void LoadingPanel::OnButtonExtendBtnUploadTestStartGameClicked() {
  LoadingPanelComponents::OnButtonExtendBtnUploadTestStartGameClicked();
  ObjectUploadDataBg()->SetActive(false);
}

// Uploads the records. Both refusals come before the base handler, so a click that is turned down
// only shows its tip.
void LoadingPanel::OnButtonExtendBtnCopyZandorIdClicked() {
  if (!loginSuccess_) return TipManager::ShowTip("Cannot upload data, waiting to log in");
  if (uploadIng_) return TipManager::ShowTip("Uploading data, please do not click repeatedly");
  LoadingPanelComponents::OnButtonExtendBtnCopyZandorIdClicked();
  UploadData();
}

// A login uploads at once, without a click; the button it enables is for sending again.
void LoadingPanel::LoginSuccess() {
  loginSuccess_ = true;
  LabelTxtLoginState()->SetText("True");
  ButtonExtendBtnCopyZandorId()->SetInteractable(true);
  UploadData();
}

// Logs in again a second after a reported failure, so failures that go on keep it trying. A
// failure that comes once the game has begun is left as it is.
engine::Task<> LoadingPanel::LoginDefeat() {
  if (LoadingModule::LoadingManager::Instance().BeginStartGame) co_return;
  co_await engine::RealSeconds(1);
  HttpServerManager::Instance().Login({});
}

// The upload borrows the loading bar: 0 when it starts, 0.5 when the request is complete, 1 on
// success and 0 on failure. It goes through UpdateInfo, so the bar moves only while it is active.
void LoadingPanel::ShowUpload(bool busy, const char* state, float progress) {
  uploadIng_ = busy;
  LabelTxtUpLoadDataStateDes()->SetText(state);
  ObjectBtnCopyZandorId()->SetActive(!busy);
  UpdateInfo({progress});
}

// All records as they are kept on this device, in an order that the developer's tools know.
void LoadingPanel::UploadData() {
  constexpr const char* kSeparator = "=====================";
  std::string all;
  const char* separator = "";
  for (const char* record : {"MainCity", "Card", "Shop", "Arena", "Rank", "Resource", "Chest", "Time", "Ad", "Artifact",
                             "Customization", "Core", "Guide"}) {
    // A record without a copy on this device adds an empty piece but keeps its separator. Thirteen
    // records thus give twelve separators, and a piece is known by its position.
    all += separator;
    all += LoadingModule::LoadingManager::Instance().GetData("DataModule.Player" + std::string(record) + "Data");
    separator = kSeparator;
  }
  // The joined text is not JSON itself, so it is written as one JSON string before it is
  // compressed. What the tester sees of the upload comes from the events, not from here.
  HttpServerManager::Instance().Save("SaveUserCoreAssetDataKey",
                                     ToolModule::GZipTool::CompressToBase64(engine::WriteJson(all)), {});
}

}  // namespace UIModule
