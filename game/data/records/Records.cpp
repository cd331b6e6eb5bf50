/*
 * Gathers the RECORD_TABLES entries of four record types in one source file.
 */
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/records/PlayerTimeData.h"

namespace DataModule {

RECORD_TABLES(TimeInfo, PlayerTimeData, PlayerCoreData, PlayerGuideData);

}  // namespace DataModule
