#include "game/battle/board/HexLabels.h"

#include "engine/tween/SceneTweens.h"
#include "game/battle/board/HexTemplates.h"
#include "game/presentation/WorldPicture.h"
#include "game/presentation/WorldText.h"

namespace GameModule {

using engine::SceneObject;
using Quality = HexContent::Quality;

namespace {

void SetActive(const engine::Ref<SceneObject>& label, bool active) {
  if (label) label->SetActive(active);
}

// The middle of what the tile promises, and of the number below it, on the tile.
constexpr float kDisc = 0.3f, kNumber = -0.49f, kNumberSize = 0.45f;

void Place(SceneObject* part, float z, const SceneObject& price) {
  if (part) part->SetLocalPosition({0, 0, z - price.LocalPosition().z});
}

// How far before the tile's middle the price lies: below the sign, or alone.
float PriceOffset(const HexContent& content, bool hasIcon) {
  if (content.IsSecret()) return 0.214f;
  if (!hasIcon) return 0;
  if (content.LegendaryTileGuaranteed || content.quality == Quality::ThreeStar) return -0.47f;
  return content.quality == Quality::TwoStar ? -0.49f : -0.53f;
}

}  // namespace

void HexLabels::Show(Shown shown, const HexContent& content) {
  if (shown == Shown::Offer && !price_) MakeOffer(content);
  if (shown == Shown::EnemyMark && !enemyMark_) {
    enemyMark_ = HexTemplates::MakeEnemyMark(tile_.Object());
    // Units walk over it; offers lie above them, so that they can always be read.
    if (auto* mark = enemyMark_ ? enemyMark_->GetBelow<WorldPicture>() : nullptr) mark->order = WorldOrder::OnTile;
  }
  if (shown == Shown::Unknown && !unknown_) {
    unknown_ = SceneObject::Create("Unknown", &tile_.Object());
    unknown_->Add<WorldPicture>("tile/mark", WorldOrder::OnTile);
  }
  if (shown == shown_) return;
  shown_ = shown;
  SetActive(unknown_, shown == Shown::Unknown);
  SetActive(price_, shown == Shown::Offer);
  SetActive(icon_, shown == Shown::Offer);
  SetActive(shine_, shown == Shown::Offer);
  SetActive(enemyMark_, shown == Shown::EnemyMark);
}

void HexLabels::Refresh(const HexContent& content) {
  if (!price_) return;
  engine::Destroy(price_.Get());
  if (icon_) engine::Destroy(icon_.Get());
  if (shine_) engine::Destroy(shine_.Get());
  if (shown_ == Shown::Offer) MakeOffer(content);
}

void HexLabels::MakeOffer(const HexContent& content) {
  price_ = HexTemplates::MakePrice(content, tile_.Object());
  if (!price_) return;
  icon_ = HexTemplates::MakeIcon(content, tile_.Object());
  if (icon_) icon_->SetLocalPosition({0, 0.01f, 0.29f});
  // Units walk over the disc and what stands on it; only the number lies over them.
  disc_ = price_->GetBelow<WorldPicture>();
  if (disc_) {
    disc_->order = WorldOrder::OnTile;
    // A mine on uncharted land has the price of a mine, and is no less unknown.
    if (!icon_) disc_->SetPicture("tile/promise/plain");
    discPicture_ = disc_->sprite;
  }
  if (auto* sign = icon_ ? icon_->GetBelow<WorldPicture>() : nullptr) sign->order = WorldOrder::OnTile + 1;
  price_->SetLocalPosition({0, 0, PriceOffset(content, bool(icon_))});
  if (content.LegendaryTileGuaranteed) shine_ = HexTemplates::MakeLegendaryShine(tile_.Object());
  SceneObject* text = price_->Find("TextRenderer");
  Place(price_->Find("Icon"), kDisc, *price_);
  if (!icon_) Place(text, kNumber, *price_);
  text_ = text ? text->Get<WorldText>() : nullptr;
  if (!text_) return;
  text_->SetText(std::to_string(content.price));
  text_->SetSize(kNumberSize);
  ShowAffordable();
}

void HexLabels::SetAffordable(bool affordable) {
  if (std::exchange(affordable_, affordable) != affordable) ShowAffordable();
}

void HexLabels::ShowAffordable() {
  using engine::Colour;
  if (text_)
    text_->SetInk(Colour::Rgb(affordable_ ? 0xffffff : 0xff0000), Colour::Rgb(affordable_ ? 0x4a2f1c : 0xfff3da));
  if (disc_) {
    disc_->SetPicture(icon_ ? "tile/promise/off" : "tile/promise/off/unknown");
    if (affordable_ || !disc_->sprite) disc_->sprite = discPicture_;
  }
}

void HexLabels::ShakePrice() {
  if (!text_) return;
  SceneObject* text = &text_->Object();
  engine::Tween::KillTarget(text);
  const auto turn = [&](float degrees, float seconds) { return engine::TurnLocalTo(text, {90, degrees, 0}, seconds); };
  engine::Sequence::Make(text)
      .Append(turn(-4, 0.05f))
      .Append(turn(4, 0.1f))
      .Append(turn(-4, 0.1f))
      .Append(turn(4, 0.1f))
      .Append(turn(0, 0.05f));
}

}  // namespace GameModule
