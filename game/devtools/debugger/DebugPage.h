#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Registry.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

// A page of the debug window, made of a few kinds of rows. What stands behind a section's head folds with it.
class DebugPage {
 public:
  explicit DebugPage(engine::SceneObject& rows) : rows_(&rows) {}

  void Section(const std::string& title);
  void Label(const std::string& text, std::function<std::string()> value = {});
  void Button(const std::string& text, std::function<void()> action);
  // The field shows what the getter gives, and hands over what was typed.
  void Input(const std::string& text, const std::string& placeholder, std::function<void(const std::string&)> set,
             std::function<std::string()> get);
  // It shows the state again at each refresh.
  void Toggle(const std::string& text, std::function<bool()> state, std::function<void(bool)> change);

  // All values anew. Texts change only where they differ.
  void Refresh() const;
  // Does so twice a second and after each tap on a button, but not while somebody types or is about to press the button
  // beside it.
  void Tick();

 private:
  engine::SceneObject* Add(const char* layout);

  engine::SceneObject* rows_;
  std::vector<engine::SceneObject*>* section_ = nullptr;
  std::vector<std::unique_ptr<std::vector<engine::SceneObject*>>> sections_;
  std::vector<std::function<void()>> refreshers_;
  float sinceRefresh_ = 0;
};

// The pages enter themselves by their titles, in the order of their numbers:
//   const DebugPages::Entry page("Game Progress", {0, [](DebugPage& page) { ... }});
struct DebugPageMaker {
  int order;
  void (*build)(DebugPage& page);
};
struct DebugPages : engine::Registry<DebugPages, DebugPageMaker> {};

}  // namespace GameModule
