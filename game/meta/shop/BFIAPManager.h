#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Callbacks.h"
#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobalIAPInfo;
}

namespace SDKModule {

// What is sold for money. Nobody pays here: the store asks the player, and gives what he wants.
class BFIAPManager : public ToolModule::ManagerBase<BFIAPManager> {
 public:
  using Answer = std::function<void(bool)>;

  engine::Task<> Init() override { co_return; }

  // As the player reads it; empty for what is not sold.
  std::string GetLocalizedPrice(std::string_view productId) const;
  // None for what is not sold. Packs that were renamed are known by both names.
  static const DataModule::GlobalIAPInfo* GetProduct(std::string_view productId);

  // Asks the player and gives him all that the product brings, before `done` hears the answer; that is never within
  // this call. One purchase at a time: another one hears false, and the player reads why. The placement names where the
  // offer was seen.
  void PurchaseProduct(std::string_view productId, std::string_view placement, Answer done = {});
  bool IsPurchasing() const { return isPurchasing_; }

  // Called with the product's id when it is bought, after the product's own reward was given.
  template <class O, class M>
  void AddPurchaseListener(std::string_view productId, O* object, M method) {
    listeners_[productId].Add(object, method);
  }

  // How the player is asked: by a panel, unless a test sets its own way. An answer that is dropped is a no.
  std::function<void(const DataModule::GlobalIAPInfo& product, Answer answer)> ask;

 private:
  engine::Task<> Purchase(std::string productId, std::string placement, Answer done);
  engine::Task<> AskWithPanel(std::string price, Answer answer);
  void Complete(const DataModule::GlobalIAPInfo& product);

  engine::OrderedMap<std::string, engine::Callbacks<const std::string&>> listeners_;
  bool isPurchasing_ = false;
};

}  // namespace SDKModule
