#pragma once

#include <optional>

#include "game/meta/loop/MaskManager.h"
#include "game/ui/bindings/GiftChainPanelComponents.h"
#include "game/ui/offers/GiftChainItem.h"
#include "game/ui/offers/OfferParts.h"

namespace UIModule {

// A row of gifts to be taken one after the other. The day's chain is opened with its name and the placement, that of
// the weekend with its rows, the next level and the placement.
class GiftChainPanel : public GiftChainPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;

 private:
  bool IsWeekend() const { return Twin() != 0; }
  void ReadGifts();
  void Redraw();
  void GoToNext();
  void TellOrder();
  // The gift that was taken is stamped, and the lock of the next one falls. While more follow, they move up.
  engine::Task<> Unlock();
  void Play(bool movesUp);
  void EndUnlock(bool movedUp);
  GiftChainItem* Cell(int gift) const;

  std::string showChainKey, _placement;
  std::vector<GiftChainItem::Gift> gifts_;
  int next_ = 0;
  engine::Sequence steps_;
  std::optional<GameModule::MaskManager::Hold> mask_;
  bool goesThere_ = false, closes_ = false;
  OfferParts::EverySecond second_;
};

}  // namespace UIModule
