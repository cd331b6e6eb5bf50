/*
 * Pops a card up over a point of the world, fades it and gives it back to the pool. Init sets up a
 * pooled object again, starts the scaling and asks for the pictures, while OnLateTick keeps the
 * card over its point and reckons the fade from the clock. Time runs from Init and not from the
 * arrival of the pictures, so late ones are seen for a shorter while.
 */
#include "game/ui/battle/DownCardUI.h"

#include "engine/base/Clock.h"
#include "engine/tween/SceneTweens.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/UITool.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, DownCardUI);

namespace UIModule {

using DataModule::RareLevel;

namespace {

constexpr float kFade = 2.5f, kPop = 0.15f, kSettle = 0.05f, kStay = 0.2f;

struct Label {
  const char* key;
  engine::Colour colour;
};
// Indexed by the value of the rare level, so the order matters.
constexpr Label kLabels[] = {{"Hex_RareLevel_Common", engine::Colour::Rgb(0x79dc4e)},
                             {"Hex_RareLevel_Rare", engine::Colour::Rgb(0x27aef7)},
                             {"Hex_RareLevel_Epic", engine::Colour::Rgb(0xdb58fa)},
                             {"Hex_RareLevel_Legendary", engine::Colour::Rgb(0xf6ba3d)}};

}  // namespace

void DownCardUI::Init(RareLevel rareLevel, const std::string& cardId, engine::Vec3 worldPosition) {
  worldPosition_ = worldPosition;
  began_ = engine::Clock::GameTime();
  hasPictures_ = false;
  CanvasGroupDownCardUI()->SetAlpha(0);
  if (rareLevel <= RareLevel::SSSR) {
    const Label& label = kLabels[static_cast<int>(rareLevel)];
    LabelTxtDes()->SetTerm(label.key);
    LabelTxtDes()->SetColour(label.colour);
  }
  const float size = GameModule::CameraManager::Instance().GetUIScaleRatio();
  Object().SetLocalScale(0.55f * size);
  engine::Sequence::Make(&Object())
      .Append(engine::ScaleTo(&Object(), 0.65f * size, kPop).SetEase(engine::Ease::InOutBounce))
      .Append(engine::ScaleTo(&Object(), 0.6f * size, kSettle).SetEase(engine::Ease::InOutBounce))
      .AppendInterval(kStay)
      .Append(engine::ScaleTo(&Object(), 0.55f * size, 0.6f));
  loads_.Begin();
  const auto* card = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(cardId);
  if (card) ShowPictures(card->IconSpritePath(1), card->BgIconPath()).Forget();
}

engine::Task<> DownCardUI::ShowPictures(std::string card, std::string frame) {
  // Both are asked for before either is awaited, and they are set together, so that a card is
  // never seen with only one of them.
  auto pictureLoad = loads_.Picture(card), frameLoad = loads_.Picture(frame);
  engine::Sprite picture = co_await pictureLoad, around = co_await frameLoad;
  ImageImgIcon()->SetSprite(std::move(picture));
  ImageBack()->SetSprite(std::move(around));
  hasPictures_ = true;
}

void DownCardUI::OnLateTick() {
  Object().SetRectPosition(ToolModule::UITool::WorldToUgui(worldPosition_, *Object().Parent()));
  // The pops and the stay take 0.4 seconds, and the fade another 0.4: the alpha is 0.5 at 0.6
  // seconds and 0 at 0.8.
  const double fading = engine::Clock::GameTime() - began_ - (kPop + kSettle + kStay);
  const float alpha = 1 - kFade * std::max(static_cast<float>(fading), 0.f);
  CanvasGroupDownCardUI()->SetAlpha(hasPictures_ ? alpha : 0);
  // This goes by the reckoned alpha and not the shown one, so a card whose pictures never come is
  // returned too.
  if (alpha <= 0) AssetsModule::ObjPoolManager::Instance().Recycle(&Object());
}

}  // namespace UIModule
