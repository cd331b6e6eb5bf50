#include "game/meta/loop/MetaGameManager.h"

#include "game/backend/services/HttpServerManager.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using SDKModule::HttpServerManager;

engine::Task<> MetaGameManager::Init() {
  co_await HeroCardManager::Instance().Init();
  HttpServerManager::AddTimeLog("卡牌管理器初始化完成_");
  co_await TalentSystemRouter::Instance().Init();
  HttpServerManager::AddTimeLog("TalentSystemRouter initialized_");
  co_await CardTalentV3Manager::Instance().Init();
  HttpServerManager::AddTimeLog("CardTalentV3Manager initialized_");
  co_await CardTalent_2Manager::Instance().Init();
  HttpServerManager::AddTimeLog("天赋2管理器初始化完成_");
}

}  // namespace GameModule
