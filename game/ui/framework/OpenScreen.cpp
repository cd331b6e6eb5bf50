#include "game/ui/framework/OpenScreen.h"

#include "engine/text/Localisation.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

// "FundPanel", for the paths of both arts.
static std::string_view NameOf(std::string_view path) {
  path = path.substr(path.rfind('/') + 1);
  if (path.starts_with("New")) path.remove_prefix(3);
  return path.substr(0, path.find('.'));
}

void OpenScreen(std::string_view path, UIFramework::PanelArgs args) {
  if (!engine::Layouts::Has(path)) {
    const std::string said = "Coming_" + std::string(NameOf(path));
    const bool known = engine::Localisation::Shared().Has(said);
    return TipManager::ShowTip(GetLocalization(known ? said : StrConstants::LocTermKeys::ShopPanel_CommingSoon));
  }
  UIManager::Instance().ShowPanel(std::string(path), std::move(args)).Forget();
}

}  // namespace UIModule
