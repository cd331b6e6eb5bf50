#include "game/data/tables/TableFlag.h"

namespace DataModule {

namespace {
TableFlagReader reader = nullptr;
}

void SetTableFlagReader(TableFlagReader newReader) {
  reader = newReader;
}
bool IsOn(TableFlag flag) {
  return reader && reader(flag);
}

}  // namespace DataModule
