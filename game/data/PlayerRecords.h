// All thirteen records, for code that goes through them by class.
#pragma once

#include "game/data/NewUserData.h"
#include "game/data/records/PlayerAdData.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/records/PlayerTimeData.h"
