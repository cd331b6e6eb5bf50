/*
 * Gathers the endpoints that Family objects declare into one list, and reads members and query
 * values of requests for them.
 */
#include "server/Endpoint.h"

namespace server {
namespace {

// Built at first use, since Family objects in different files are constructed in no fixed order.
std::vector<Endpoint>& Registry() {
  static std::vector<Endpoint> endpoints;
  return endpoints;
}

}  // namespace

Family::Family(std::initializer_list<Endpoint> endpoints) {
  Registry().insert(Registry().end(), endpoints);
}
std::span<const Endpoint> Family::All() {
  return Registry();
}

const std::string& RequiredText(const engine::JsonValue& object, const char* key) {
  const std::string* text = object[key].Text();
  if (!text || text->empty()) throw Refusal{400, 3, std::string("A text is missing: ") + key};
  return *text;
}

const engine::JsonValue::List& Call::List(const char* key) const {
  // Static, so that the reference returned for a missing or non-list member stays valid.
  static const engine::JsonValue::List none;
  const auto* list = body[key].AsList();
  return list ? *list : none;
}

std::string Call::Query(const char* key) const {
  const auto found = request.query.find(key);
  return found == request.query.end() ? std::string() : found->second;
}

}  // namespace server
