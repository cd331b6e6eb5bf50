/*
 * Fills a reward cell in two stages. UpdateInfo sets at once what needs no loading, such as count,
 * name, frame size and progress; ShowPictures then waits for frame, badge and icon. IconOf and
 * FrameOf pick element and path by the kind of the row, and many choices fork on HasOwnPictures,
 * which tells the two layouts apart. The entry, the remembered sizes and a chest's clip are shared
 * between the stages, so UpdateInfo has to settle them before it starts ShowPictures.
 */
#include "game/ui/framework/widgets/RewardItemUI.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Skeletal.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/BigIntegerTool.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/ButtonExtend.h"
#include "game/ui/framework/PropDetailsManager.h"

namespace UIModule {

using DataModule::DataManager;
using DataModule::GlobalAssetsType;
using DataModule::IGlobalAssetsInfo;
using StrConstants::ResourcesId;

namespace {

// Proportions of a card.
constexpr engine::Vec2 kCard{73, 105};

bool IsUniversalCard(std::string_view id) {
  return id == ResourcesId::UniversalCardR || id == ResourcesId::UniversalCardSR ||
         id == ResourcesId::UniversalCardSSR || id == ResourcesId::UniversalCardSSSR;
}

// Locked has no case of its own and takes the default clip.
const char* ClipOf(RewardItemUI::BoxAnimState state) {
  switch (state) {
    case RewardItemUI::BoxAnimState::Claimed:
      return "ylq";
    case RewardItemUI::BoxAnimState::Unlocked:
      return "klq";
    default:
      return "dj";
  }
}

std::string ClosedChest(const std::string& id) {
  if (const auto* chest = DataManager::GlobalInfo->boxInfos.Find(id)) return chest->CloseSpinePath();
  engine::Log::Warning("RewardItemUI: 未找到宝箱配置 boxId=" + id);
  return {};
}

// Null while there are no player records or they hold nothing for the id, so callers need an
// answer for that. The pointer is borrowed from the records.
const DataModule::UserHeroCardData* CardOf(const std::string& id) {
  const auto& records = DataManager::newUserData;
  return records ? records->playerCardData->userHeroCardDataDic.Get(id).get() : nullptr;
}

// A resource may ask for a size of its own, "120_80".
std::optional<engine::Vec2> FixedSize(const IGlobalAssetsInfo& row) {
  // Only rows of this type carry such a size. "120_80" gives 120 by 80, while "120", "120_80_1"
  // and "0_80" give none, and Place then takes the layout's size.
  const auto* resource = dynamic_cast<const DataModule::GlobalAssetInfo*>(&row);
  if (!resource || !RewardItemUI::IsNewArt()) return {};
  const auto parts = engine::Split(resource->fixedSize, '_');
  if (parts.size() != 2) return {};
  const auto width = engine::ParseFloat(parts[0]), height = engine::ParseFloat(parts[1]);
  if (!width || !height || *width <= 0 || *height <= 0) return {};
  return engine::Vec2{*width, *height};
}

void SetShown(engine::SceneObject* element, bool shown) {
  if (element) element->SetActive(shown);
}

}  // namespace

// What stands in the frame: a picture or something that moves.
struct RewardItemUI::Icon {
  engine::Image* picture = nullptr;
  engine::Skeletal* moving = nullptr;
  std::string path;
  bool loops = false;
};

void RewardItemUI::RememberSizes() {
  // A positive width means that the sizes are already taken. They must be read before ShowFrame
  // and Place resize the same elements, or a narrowed card frame would become the measure for
  // later rewards.
  if (_maskBornSize.x > 0) return;
  _imageBackSize = ObjectBack()->RectSize();
  _maskBornSize = ObjectImgMask()->RectSize();
  _imageIconSize = (HasOwnPictures() ? ObjectResource() : ObjectIcon())->RectSize();
}

const IGlobalAssetsInfo* RewardItemUI::Row() const {
  return _currentData ? _currentData->Info : nullptr;
}

void RewardItemUI::UpdateInfo(Entry entry) {
  _currentData = std::move(entry);
  loads_.Begin();
  RememberSizes();
  // The chest of the last reward must no longer answer to SetBoxAnimState.
  chest_ = nullptr;
  boxClip_ = nullptr;
  SetShown(ObjectRedDot_UI(), showRedDot);
  // Every icon goes out now, so the last reward's picture does not stand beside the new count
  // during the load.
  ShowOnly(nullptr);
  ShowCount();
  ShowName();
  const IGlobalAssetsInfo* row = Row();
  // Switched off before the row is tested, so they stay hidden without one. The steps below switch
  // on what the row needs.
  for (engine::SceneObject* part : {ObjectBack(), ObjectImgTypeBg(), ObjectImgProcessBG()}) SetShown(part, false);
  if (!row) return;
  ShowFrame(*row);
  ShowProgress(*row);
  SetShown(ObjectImgTypeBg(), ShowsType(*row));
  ButtonExtendShowDes()->SetEnabled(showPropDetails);
  // Must be set before the loads begin, since Play reads it at the end and SetBoxAnimState accepts
  // a new state only if it is there.
  if (row->Type() == GlobalAssetsType::Chest) boxClip_ = ClipOf(BoxAnimState::Locked);
  ShowPictures(row).Forget();
}

// Asks for all four loads before the first wait, with a blank path for whatever this row does not
// need. Frame, badge and still picture are all awaited before one of them is set, so they change
// together; something that moves follows when its own data is there.
engine::Task<> RewardItemUI::ShowPictures(const IGlobalAssetsInfo* row) {
  const Icon icon = IconOf(*row);
  auto movingLoad = loads_.Moving(icon.moving ? icon.path : "");
  auto pictureLoad = loads_.Picture(icon.moving ? "" : icon.path);
  auto frameLoad = loads_.Picture(FrameOf(*row));
  auto typeLoad = loads_.Picture(ShowsType(*row) ? row->TypeIconPath() : "");

  engine::Sprite frame = co_await frameLoad, type = co_await typeLoad, picture = co_await pictureLoad;
  // The newer art takes the row's frame even with autoUpdateBG off; that switch counts in the old
  // art only.
  if (autoUpdateBG || HasOwnPictures()) ImageBack()->SetSprite(std::move(frame));
  if (ShowsType(*row)) ImageImgTypeIcon()->SetSprite(std::move(type));
  if (!autoUpdateIcon && !HasOwnPictures()) co_return;
  if (icon.moving) {
    Play(*icon.moving, co_await movingLoad, icon.loops);
  } else {
    icon.picture->SetSprite(std::move(picture));
    ShowOnly(&icon.picture->Object());
    Place(*icon.picture, *row);
  }
}

// The two helpers choose the element: the newer art has one for each kind, while the old art
// shares ImageIcon and SkeletalCardSpine among them all. Either picture or moving is set, and
// ShowPictures decides by moving which load it needs.
RewardItemUI::Icon RewardItemUI::IconOf(const IGlobalAssetsInfo& row) const {
  const int level = HasOwnPictures() ? -1 : LevelOf(row);
  const auto moving = [&](engine::Skeletal* own) { return HasOwnPictures() ? own : SkeletalCardSpine(); };
  const auto picture = [&](engine::Image* own) { return HasOwnPictures() ? own : ImageIcon(); };
  if (row.Type() == GlobalAssetsType::Card) {
    // The level counts only for the whole card; a portrait passes -2 instead. With wide set, a
    // path "a.png" becomes "Wide/a.png".
    return {.picture = picture(ImageHeroCard()),
            .path = (wide ? "Wide/" : "") + row.IconSpritePath(IsCardArt(row) ? level : -2)};
  }
  if (IsUniversalCard(row.Id())) {
    return {.moving = moving(SkeletalUniversalCardSpine()), .path = row.IconSpinePath(level), .loops = true};
  }
  if (row.Type() == GlobalAssetsType::Chest) {
    return {.moving = moving(SkeletalBoxSpine()), .path = ClosedChest(row.Id()), .loops = true};
  }
  if (row.Type() == GlobalAssetsType::Expression) {
    // Here loops keeps its default of false, so an expression is played once.
    return {.moving = moving(SkeletalExpressionSpine()), .path = row.IconSpinePath(-1)};
  }
  if (row.Type() == GlobalAssetsType::Banner)
    return {.picture = picture(ImageBanner()), .path = row.IconSpritePath(-1)};
  // NewIcon belongs to this row type alone. Other rows, and those with a blank one, use
  // IconSpritePath.
  const auto* resource = dynamic_cast<const DataModule::GlobalAssetInfo*>(&row);
  const bool hasNewIcon = HasOwnPictures() && resource && !resource->NewIcon.empty();
  return {.picture = picture(ImageResource()), .path = hasNewIcon ? resource->NewIcon : row.IconSpritePath(level)};
}

std::string RewardItemUI::FrameOf(const IGlobalAssetsInfo& row) const {
  if (HasOwnPictures()) {
    // The picture of a card that is still to be drawn has the pips itself.
    const char* family = row.Type() == GlobalAssetsType::RandomCard ? "ArtifactBg_Quality_" : "RewardItem_";
    // The level is held within 0 to 3, and the files count from 1: level 2 gives RewardItem_3.png,
    // and 5 gives RewardItem_4.png just as 3 does.
    const int grade = std::clamp(row.RareLevel(), 0, 3) + 1;
    return engine::Format("SpritesBundleNew/Common/Quality/{0}{1}.png", family, grade);
  }
  const bool thing = row.Type() == GlobalAssetsType::Chest || row.Type() == GlobalAssetsType::Artifact;
  // The second background goes to cards shown as portraits, and to chests and artifacts in the
  // plain resource style. The rest have the first.
  const bool second = row.Type() == GlobalAssetsType::Card ? !cardRewardUseCardArt : thing && useResourceDisplayStyle;
  return second ? row.Bg2IconPath() : row.BgIconPath();
}

// A card that is not in the player's records counts as level 1. A resource takes its level from
// the first extra argument of the current entry, so the row must be that entry's own. Everything
// else has -1.
int RewardItemUI::LevelOf(const IGlobalAssetsInfo& row) const {
  switch (row.Type()) {
    case GlobalAssetsType::Card: {
      const auto* card = CardOf(row.Id());
      return card ? card->level : 1;
    }
    case GlobalAssetsType::Resource:
      return _currentData->MoreArgs.empty() ? -1 : ToolModule::StringTool::ToInt(_currentData->MoreArgs[0]);
    default:
      return -1;
  }
}

bool RewardItemUI::IsCardArt(const IGlobalAssetsInfo& row) const {
  return !HasOwnPictures() && cardRewardUseCardArt && row.Type() == GlobalAssetsType::Card;
}

// UpdateInfo asks this for the badge's element and ShowPictures for its picture, so both go by one
// rule. It must give the same answer before and after the wait.
bool RewardItemUI::ShowsType(const IGlobalAssetsInfo& row) const {
  const bool portrait = row.Type() == GlobalAssetsType::Card && !cardRewardUseCardArt;
  return !HasOwnPictures() && !useResourceDisplayStyle && row.ShowTypeImage() && cardShowType && !portrait;
}

void RewardItemUI::ShowCount() {
  const bool bare = !HasOwnPictures() && noUseType;
  // For a number "5" the old art gives "5" with noUseType, else "x5" with useXType. In the
  // remaining cases, and throughout the newer art, it is "+5", or "5" with HideCountPrefix.
  const char* prefix = bare ? "" : !HasOwnPictures() && useXType ? "x" : HideCountPrefix ? "" : "+";
  const std::string number = _currentData ? ToolModule::BigIntegerTool::ToShortString(_currentData->Num) : "";
  // No number means no prefix either, so an empty entry does not leave a lone "+".
  LabelCount()->SetText(number.empty() ? "" : prefix + number);
}

// Also runs from OnCreated, possibly before there is an entry; without a row the name is hidden.
void RewardItemUI::ShowName() {
  const IGlobalAssetsInfo* row = Row();
  const bool plain = !HasOwnPictures() && useResourceDisplayStyle;
  ObjectName()->SetActive(row && showPropName && !plain);
  if (row && showPropName) LabelName()->SetTerm(row->Name());
}

void RewardItemUI::ShowFrame(const IGlobalAssetsInfo& row) {
  const bool framed = !forceHideBG && row.ShowBGImage();
  ObjectBack()->SetActive(framed);
  // A mask needs a frame. The newer art masks even with showMask off, and expressions are never
  // cut.
  const bool masks = framed && (showMask || HasOwnPictures()) && row.Type() != GlobalAssetsType::Expression;
  MaskImgMask()->SetEnabled(masks);
  ImageImgMask()->SetAlpha(masks ? 1 : 0);
  if (HasOwnPictures()) return;
  // A whole card stands upright in the cell.
  const float narrower = IsCardArt(row) ? _maskBornSize.x - _maskBornSize.y * kCard.x / kCard.y : 0;
  // The mask gets the width height * 73 / 105. One of 100 by 105 loses 27 and is 73 wide, and a
  // frame of 110 loses the same 27 and is 83 wide. For other rewards narrower is 0, which undoes
  // what an earlier card changed.
  ObjectImgMask()->SetRectSize({_maskBornSize.x - narrower, _maskBornSize.y});
  ObjectBack()->SetRectSize({_imageBackSize.x - narrower, _imageBackSize.y});
}

void RewardItemUI::ShowProgress(const IGlobalAssetsInfo& row) {
  const auto* card = dynamic_cast<const DataModule::GlobalHeroCardInfo*>(&row);
  const bool wanted = !HasOwnPictures() && card && cardShowProgress && !useResourceDisplayStyle;
  const auto* owned = wanted ? CardOf(card->id) : nullptr;
  SetShown(ObjectImgProcessBG(), owned);
  if (!owned) return;
  using ToolModule::FormulaTool;
  const std::string& formula = card->upLevelRequireCount;
  // This one card's formula takes the level alone; the others also get the rare level, counted
  // from 1.
  const int needed = card->id == StrConstants::HeroCardIds::JinKuang
                         ? FormulaTool::EvaluateFormula(formula, owned->level).ToInt()
                         : FormulaTool::EvaluateFormula(formula, owned->level, row.RareLevel() + 1).ToInt();
  LabelTxtCardCount()->SetText(engine::Format("{0}/{1}", owned->count, needed));
  // Three copies of four needed fill 0.75 of the bar. A need of 0 is taken as 1, so nothing is
  // divided by zero.
  ImageImgProcess()->SetFill(static_cast<float>(owned->Count()) / static_cast<float>(std::max(needed, 1)));
}

void RewardItemUI::ShowOnly(const engine::SceneObject* icon) {
  // The list spans both arts, and SetShown passes over what the layout lacks. A null icon turns
  // all of them off.
  for (engine::SceneObject* each : {ObjectIcon(), ObjectCardSpine(), ObjectResource(), ObjectHeroCard(), ObjectBanner(),
                                    ObjectBoxSpine(), ObjectUniversalCardSpine(), ObjectExpressionSpine()}) {
    SetShown(each, each && each == icon);
  }
}

void RewardItemUI::Place(const engine::Image& icon, const IGlobalAssetsInfo& row) const {
  engine::SceneObject& element = icon.Object();
  if (HasOwnPictures()) {
    // Cells are used again, so a resource without a size of its own goes back to the layout's and
    // does not keep the last one's.
    if (&icon == ImageResource()) element.SetRectSize(FixedSize(row).value_or(_imageIconSize));
    return;
  }
  const engine::Vec2 place = IsCardArt(row) ? ObjectImgMask()->RectSize() : _imageIconSize;
  // The larger ratio wins, so the picture may stick out on one side: 100 by 200 in a place of 50
  // by 50 has ratios 0.5 and 0.25, and becomes 50 by 100. A sprite without a size skips this
  // division.
  const engine::Vec2 size{icon.GetSprite().width, icon.GetSprite().height};
  // All of the place is covered.
  if (size.x > 0 && size.y > 0) element.SetRectSize(size * std::max(place.x / size.x, place.y / size.y));
  element.SetLocalScale(IsCardArt(row) ? 1 : row.IconScale());
  element.SetRectPosition(row.IconArchPosition());
}

void RewardItemUI::Play(engine::Skeletal& icon, std::shared_ptr<const engine::SkeletalData> data, bool loops) {
  ShowOnly(&icon.Object());
  icon.SetData(std::move(data));
  // Without a state there is nothing to play, and chest_ stays null, so SetBoxAnimState then only
  // stores the clip.
  if (!icon.State()) return;
  if (boxClip_) chest_ = &icon;
  // The clip is read after the load, so a state set during the wait counts from the start.
  icon.Play(0, boxClip_ ? boxClip_ : "animation", loops);
}

// Switches the element, while ShowCount writes only the text, so the choice outlasts later
// updates.
void RewardItemUI::SetIsShowCount(bool show) {
  ObjectCount()->SetActive(show);
}

void RewardItemUI::SetIsShowName(bool show) {
  showPropName = show;
  ShowName();
}

// Does nothing unless the current reward is a chest. UpdateInfo goes back to Locked, so the state
// has to be set again after each one.
void RewardItemUI::SetBoxAnimState(BoxAnimState state) {
  if (!boxClip_) return;
  boxClip_ = ClipOf(state);
  if (chest_) chest_->Play(0, boxClip_, true);
}

void RewardItemUI::OnButtonExtendShowDesClicked() {
  RewardItemUIComponents::OnButtonExtendShowDesClicked();
  const IGlobalAssetsInfo* row = Row();
  // UpdateInfo returns before it touches the button if there is no row, so a tap can still arrive
  // without one.
  if (!showPropDetails || !row || row->Type() == GlobalAssetsType::Expression) return;
  PropDetailsManager::Instance().ShowDetails(&Object(), row);
}

}  // namespace UIModule
