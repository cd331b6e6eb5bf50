#pragma once

namespace engine {

// How a document is written, and how its writer meant it.
struct JsonStyle {
  enum class LeaveOut {
    Nothing,
    // Members without a value: null pointers and empty optionals.
    Absent,
    // Also 0, false, the minimum date, and empty texts, lists and maps.
    Defaults,
  };

  bool indented = false;
  // A member whose construction gives it a value is never left out, so that reading gives back what was written.
  LeaveOut leaveOut = LeaveOut::Nothing;
  // Enumerations by name instead of number; a name that the enumeration lacks then reads as the value 0.
  bool enumNames = false;
  // Maps whose keys are no texts are written as {} and never read.
  bool textKeysOnly = false;
  // Otherwise they are numbers; both are read.
  bool bigIntegersAsText = false;

  // What the game server speaks.
  static constexpr JsonStyle Messages() {
    return {.leaveOut = LeaveOut::Absent, .enumNames = true, .textKeysOnly = true};
  }
};

}  // namespace engine
