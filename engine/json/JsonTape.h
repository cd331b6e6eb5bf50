// A parsed document as a flat list of nodes, from which records and values are filled. Used inside engine/json and by
// the few types that have a stored form of their own.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"

namespace engine {

// A member of an object is two nodes in a row: its name as a text, then its value.
struct JsonNode {
  enum Kind : std::uint32_t { Null, False, True, Number, Text, List, Object };

  // Numbers as written, texts decoded.
  const char* text = nullptr;
  // Bytes of a number or text, elements of a list, members of an object.
  std::uint32_t size = 0;
  Kind kind : 3 = Null;
  // Nodes from here to the one behind this value.
  std::uint32_t span : 29 = 1;

  std::string_view AsText() const { return {text, size}; }
  const JsonNode* First() const { return this + 1; }
  const JsonNode* Next() const { return this + span; }
};

class JsonTape {
 public:
  // The tape keeps its own copy of the text.
  Result<> Parse(std::string_view text);
  const JsonNode& Root() const { return nodes_.front(); }

 private:
  std::string text_;
  std::vector<JsonNode> nodes_;
};

}  // namespace engine
