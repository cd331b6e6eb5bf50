/*
 * Looks up panel arguments by place and raises the error for a value of the wrong type.
 */
#include "game/ui/framework/PanelArgs.h"

#include "engine/base/ClassName.h"
#include "engine/base/Errors.h"

namespace UIFramework {

const std::any* PanelArgs::Find(int place) const {
  // Count() is 0 while values_ is null, so this check also guards the dereference below.
  if (place < 0 || place >= Count()) return nullptr;
  const std::any& value = (*values_)[place].value_;
  return value.has_value() ? &value : nullptr;
}

void PanelArgs::Refuse(int place, const std::any& value, const std::type_info& wanted) {
  throw engine::InvalidCast("argument " + std::to_string(place) + " of the panel is a " +
                            std::string(engine::ClassName(value.type())) + ", not a " +
                            std::string(engine::ClassName(wanted)));
}

}  // namespace UIFramework
