/*
 * Shows the name on a plate and keeps it current. Init picks the plate and stores whose name it
 * is; UpdateLanguage writes the text, both then and whenever the player's name or the language
 * changes.
 */
#include "game/meta/maincity/FamilyNameBehaviour.h"

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/presentation/WorldText.h"

namespace GameModule {

using StrConstants::Events;

void FamilyNameBehaviour::OnCreated() {
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(Events::UpdatePlayerNameUI, this, &FamilyNameBehaviour::UpdateLanguage);
  events.StartListening(Events::OnLanguageChanged, this, &FamilyNameBehaviour::UpdateLanguage);
}

void FamilyNameBehaviour::Init(std::string name, bool isPlayer) {
  familyName = std::move(name);
  player = isPlayer;
  // Both plates must exist below this object under these names, as the results are used without a
  // check.
  Object().Find("playerNameBG")->SetActive(player);
  Object().Find("familyNameBG")->SetActive(!player);
  UpdateLanguage();
}

void FamilyNameBehaviour::UpdateLanguage() {
  const auto& records = DataModule::DataManager::newUserData;
  if (!records) return;
  // The player's name is shown as he typed it, while a family's key is translated afresh each
  // time.
  Object().GetBelow<WorldText>(true)->SetText(player ? records->playerCustomizationData->playerName
                                                     : ToolModule::StringTool::GetLocalization(familyName));
}

}  // namespace GameModule
