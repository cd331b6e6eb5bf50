// The components that layouts can name, and how the properties that they set are read.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/base/Registry.h"
#include "engine/ui/BoundComponent.h"
#include "engine/ui/UiPart.h"

namespace engine {

// Texts of layouts as values; false for one that is none. Insets and places may leave out what repeats.
bool ReadSetting(std::string_view text, std::string& value);
bool ReadSetting(std::string_view text, bool& value);
bool ReadSetting(std::string_view text, float& value);
bool ReadSetting(std::string_view text, int& value);
bool ReadSetting(std::string_view text, Colour& value);
bool ReadSetting(std::string_view text, Vec2& value);
bool ReadSetting(std::string_view text, Insets& value);
// "left", "top-right", "centre".
bool ReadSetting(std::string_view text, Align& value);
template <NamedEnum E>
bool ReadSetting(std::string_view text, E& value) {
  const std::optional<E> found = ParseEnum<E>(text);
  if (found) value = *found;
  return found.has_value();
}

// What a property does to a component once its text has been read.
using ApplyProperty = std::function<void(Component&)>;

// The nth component of a type on an object; null when there is none.
template <class T>
T* FindPart(const SceneObject& object, int nth) {
  for (Component* component : object.Components()) {
    if (!component->Alive()) continue;
    if (T* found = dynamic_cast<T*>(component); found && nth-- == 0) return found;
  }
  return nullptr;
}

struct PartType {
  struct Property {
    std::string_view name;
    // Empty when the text is no such value.
    ApplyProperty (*read)(std::string_view text);
  };

  Component* (*add)(SceneObject&);
  Component* (*find)(const SceneObject&);
  std::vector<Property> properties;

  template <class T>
  static PartType Of(std::vector<Property> properties) {
    return {[](SceneObject& object) -> Component* { return object.Add<T>(); },
            [](const SceneObject& object) -> Component* { return object.Get<T>(); }, std::move(properties)};
  }
};

// By the name that layouts use.
struct PartTypes : Registry<PartTypes, PartType> {};

namespace detail {

template <class A>
using SettingOf = std::conditional_t<std::is_same_v<std::decay_t<A>, std::string_view>, std::string, std::decay_t<A>>;

template <auto Member>
struct PropertyReader;
template <class C, class R, class A, R (C::*Setter)(A)>
struct PropertyReader<Setter> {
  static ApplyProperty Read(std::string_view text) {
    SettingOf<A> value{};
    if (!ReadSetting(text, value)) return {};
    return [value](Component& part) { (static_cast<C&>(part).*Setter)(value); };
  }
};
template <class C, class V, V C::*Field>
requires(!std::is_function_v<V>) struct PropertyReader<Field> {
  static ApplyProperty Read(std::string_view text) {
    V value{};
    if (!ReadSetting(text, value)) return {};
    return [value](Component& part) { static_cast<C&>(part).*Field = value; };
  }
};

}  // namespace detail

template <auto Member>
constexpr auto PropertyOf() {
  return &detail::PropertyReader<Member>::Read;
}

// The type of a component or of a layout's hand-written class.
template <class T>
PartType PanelType(std::vector<PartType::Property> properties = {}) {
  if constexpr (std::is_base_of_v<BoundComponent, T>) {
    properties.push_back({"twin", PropertyOf<&BoundComponent::SetTwin>()});
  }
  return PartType::Of<T>(std::move(properties));
}

}  // namespace engine

// Makes the hand-written class of a layout known, once, in its .cpp, outside all namespaces:
//   PANEL_CLASS(UIModule, NewConfirmPanel);
#define PANEL_CLASS(Space, Class)                                           \
  namespace engine {                                                        \
  Space::Class* PartOf(const SceneObject& object, int nth, Space::Class*) { \
    return FindPart<Space::Class>(object, nth);                             \
  }                                                                         \
  }                                                                         \
  static const engine::PartTypes::Entry kPanelClass##Class(#Class, engine::PanelType<Space::Class>())
