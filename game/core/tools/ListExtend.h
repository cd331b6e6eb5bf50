#pragma once

#include <string_view>

namespace ToolModule::ListExtend {

// The first row with this id; none when there is none. For lists of rows and for lists of pointers to them.
template <class L>
auto* FindById(L& list, std::string_view id) {
  using Item = std::remove_reference_t<decltype(*list.begin())>;
  if constexpr (requires(Item & item) { item->id; }) {
    for (auto& item : list) {
      if (item->id == id) return &*item;
    }
    return static_cast<decltype(&**list.begin())>(nullptr);
  } else {
    for (auto& item : list) {
      if (item.id == id) return &item;
    }
    return static_cast<Item*>(nullptr);
  }
}

}  // namespace ToolModule::ListExtend
