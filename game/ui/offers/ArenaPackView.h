#pragma once

#include "game/ui/offers/OfferParts.h"

namespace DataModule {
struct ArenaPackageData;
struct GlobalIAPInfo;
struct ShopArenaPackInfos;
}  // namespace DataModule

namespace UIModule {

// What cell and popup know of the pack of an arena.
struct ArenaPackView {
  std::shared_ptr<DataModule::ArenaPackageData> data;
  const DataModule::ShopArenaPackInfos* config = nullptr;
  const DataModule::GlobalIAPInfo* iapInfo = nullptr;

  // All of it is there.
  bool Known() const { return data && config && iapInfo; }
  static ArenaPackView Of(std::shared_ptr<DataModule::ArenaPackageData> data);
  // Two cards, and a resource behind them; the banner has a place of its own.
  OfferParts::Rewards Rewards() const;
  std::string Title() const;
  // As players read it; empty without an end.
  std::string TimeLeft() const;
  bool IsOver() const;
};

}  // namespace UIModule
