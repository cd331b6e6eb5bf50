/*
 * Builds the row of badges for a deck's synergies. FillWith empties the parent, asks the deck for
 * the level and count of each faction and attack way in its two tables, and has Init fill a badge
 * for those that are reached.
 */
#include "game/ui/battle/FetterItem.h"

#include "game/meta/cards/BattleDeck.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, FetterItem);

namespace UIModule {

void FetterItem::Init(const char* kind, int level, int count) {
  // Kind and level make up the file's name, as in "shouzu_2.png" for Orcs at level 2, so the kinds
  // below must match the pictures.
  const std::string path =
      std::string(PathInArt("04MetaGameBundle/Sprites/", "SpritesBundleNew/Common/Quality/Card/")) + kind + "_" +
      std::to_string(level) + ".png";
  ShowPicture(ImageImgIcon(), path).Forget();
  LabelTxtCount()->SetText(std::to_string(count));
}

void FetterItem::FillWith(engine::SceneObject* parent, const GameModule::BattleDeck& deck) {
  using DataModule::AtkWayType;
  using DataModule::CardFettersType;
  RemoveChildren(parent);
  const auto add = [&](const char* kind, int level, int count) {
    // Below level 1 there is no badge, even if some cards count for the synergy.
    if (level < 1) return;
    engine::SceneObject* badge = engine::Layouts::Make(PathInArt("FetterItem", "NewFetterItem"), parent);
    if (badge) badge->Get<FetterItem>()->Init(kind, level, count);
  };
  constexpr std::pair<CardFettersType, const char*> kFactions[] = {{CardFettersType::Orcs, "shouzu"},
                                                                   {CardFettersType::Undead, "wangling"},
                                                                   {CardFettersType::Terran, "renzu"},
                                                                   {CardFettersType::Machine, "jixie"}};
  constexpr std::pair<AtkWayType, const char*> kWays[] = {{AtkWayType::Melee, "jinzhan"},
                                                          {AtkWayType::Remote, "yuancheng"}};
  // The badges stand in the order of the tables, factions before attack ways.
  for (const auto& [faction, kind] : kFactions) add(kind, deck.Level(faction), deck.Count(faction));
  for (const auto& [way, kind] : kWays) add(kind, deck.Level(way), deck.Count(way));
}

}  // namespace UIModule
