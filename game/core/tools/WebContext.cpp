/*
 * Wraps one received HTTP request: the constructor takes it apart, GetQuery searches the address,
 * and SendResponse passes the reply to the listener's callback. The first answer uses that
 * callback up, which is how Close can tell whether one is still owed.
 */
#include "game/core/tools/WebContext.h"

#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/base/Text.h"

namespace ToolModule::Web {

WebContext::WebContext(Listened http) : WebBody{std::move(http.body)}, method(http.method), http_(std::move(http)) {
  // The minimum keeps substr from throwing on an empty address. The query stays part of path,
  // where GetQuery looks for it.
  path = http_.url.substr(std::min<std::size_t>(1, http_.url.size()));
  for (const auto& [name, value] : http_.headers) {
    if (engine::EqualIgnoringCase(name, "Authorization")) token = value;
  }
}

std::string WebContext::GetQuery(std::string_view key) const {
  const std::size_t question = path.find('?');
  if (question != std::string::npos) {
    for (const std::string_view pair : engine::Split(std::string_view(path).substr(question + 1), '&')) {
      // Without a "=" the whole pair is the name and the value is empty: in "a=1&b", b gives an
      // empty text.
      const std::size_t equals = std::min(pair.find('='), pair.size());
      if (engine::UnescapeUri(pair.substr(0, equals)) == key) {
        return engine::UnescapeUri(pair.substr(std::min(equals + 1, pair.size())));
      }
    }
  }
  engine::Log::Info("The request has no \"" + std::string(key) + "\".");
  return {};
}

void WebContext::SendResponse(std::string value, int code) {
  // Taken out before the call, so a second answer finds nothing and ends in the log.
  const auto answer = std::exchange(http_.answer, {});
  if (!answer) return engine::Log::Error("The request is answered already.");
  answer(code,
         {{"Access-Control-Allow-Origin", "*"},
          {"Access-Control-Allow-Methods", "GET,HEAD,OPTIONS,POST,PUT"},
          {"Access-Control-Allow-Headers", "Origin, X-Requested-With, Content-Type, Accept, Authorization"}},
         std::move(value));
}

}  // namespace ToolModule::Web
