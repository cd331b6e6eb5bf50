/*
 * Shows a role's portrait inside a frame that tells enemies from others. A role id is first turned
 * into a picture path; then the frame pictures and the portrait are requested and put in place as
 * they are awaited. The frame's original sprites are kept beforehand, because one variant returns
 * to them for anyone who is not an enemy.
 */
#include "game/ui/framework/widgets/AvatarItem.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/PartType.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"

PANEL_CLASS(UIModule, AvatarItem);

namespace UIModule {

// Must run before the first frame is replaced; the check keeps later calls from storing a replaced
// frame as the original.
void AvatarItem::RememberFrame() {
  if (_defaultBackgroundSprite) return;
  _defaultBackgroundSprite = Imagebackground()->GetSprite();
  _defaultBackgroundSprite2 = ImageMask()->GetSprite();
}

void AvatarItem::InitAvatarItem(std::string roleId, bool isEnemy) {
  InitAvatarItemByPath(PortraitOf(roleId), isEnemy);
}

void AvatarItem::InitAvatarItemByPath(std::string path, bool isEnemy) {
  RememberFrame();
  loads_.Begin();
  ShowPictures(std::move(path), isEnemy).Forget();
}

void AvatarItem::HideItem() {
  loads_.Begin();
  // Only the portrait becomes transparent; the frame stays.
  ImageRoleIcon()->SetColour({0, 0, 0, 0});
}

// The path is taken by value, so the coroutine keeps its own copy across the waits.
engine::Task<> AvatarItem::ShowPictures(std::string portrait, bool isEnemy) {
  auto outerLoad = Frame(isEnemy, false), innerLoad = Frame(isEnemy, true), portraitLoad = loads_.Picture(portrait);
  // Both halves are awaited before either is set, so the frame does not show a mix of two sides.
  engine::Sprite outer = co_await outerLoad, inner = co_await innerLoad;
  Imagebackground()->SetSprite(std::move(outer));
  ImageMask()->SetSprite(std::move(inner));
  engine::Sprite face = co_await portraitLoad;
  // With a blank path the frame is updated, but the portrait keeps its sprite and colour.
  if (engine::IsBlank(portrait)) co_return;
  ImageRoleIcon()->SetSprite(std::move(face));
  // Makes the portrait visible again after HideItem.
  ImageRoleIcon()->SetColour({1, 1, 1, 1});
}

engine::Task<engine::Sprite> AvatarItem::Frame(bool isEnemy, bool inner) {
  if (Twin() == 0) {
    const std::string side = isEnemy ? "Red_" : "Blue_";
    co_return co_await loads_.Picture("SpritesBundle/Dynamic/Common/Avatar_Bg_" + side + (inner ? "2.png" : "1.png"));
  }
  // Needed when the same item showed an enemy before.
  if (!isEnemy) co_return inner ? _defaultBackgroundSprite2 : _defaultBackgroundSprite;
  co_return co_await loads_.Picture("SpritesBundleNew/Common/bmp_BF_ty_" + std::string(inner ? "33.png" : "34.png"));
}

std::string AvatarItem::PortraitOf(const std::string& roleId) const {
  const auto warn = [&](const char* what) {
    engine::Log::Warning(std::string(Here("AvatarItem", "NewAvatarItem")) + " Init: roleId=" + roleId + what);
  };
  const auto& cards = DataModule::DataManager::GlobalInfo->heroCardInfos;
  const DataModule::GlobalHeroCardInfo* card = cards.Find(roleId);
  if (!card) {
    warn(Here(" 角色信息为空,使用骷髅兵的头像", " 角色信息为空，使用骷髅兵头像"));
    // The substitute card goes through the same path check, so an unknown role can log two
    // warnings, both with the id that was asked for.
    card = cards.Find(StrConstants::HeroCardIds::KuLouBing);
  }
  if (card && !engine::IsBlank(card->showModelPath)) return card->showModelPath;
  warn("，头像资源路径为空");
  return {};
}

}  // namespace UIModule
