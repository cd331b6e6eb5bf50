#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/net/Http.h"

namespace Zandor::Network {

// Requests to plain web addresses. The finished request reaches exactly one of the two callbacks; either may be
// missing.
class WebRequest {
 public:
  using Callback = std::function<void(const engine::HttpReply&)>;

  static void Get(const std::string& url, Callback onSuccess, Callback onError);
  static void Put(const std::string& url, const std::string& body, Callback onSuccess, Callback onError);
  static void Post(const std::string& url, const std::string& body, Callback onSuccess, Callback onError);

  static engine::Task<engine::HttpReply> GetAsync(const std::string& url);
  static engine::Task<engine::HttpReply> PutAsync(const std::string& url, const std::string& body);
  static engine::Task<engine::HttpReply> PostAsync(const std::string& url, const std::string& body);

  static bool HadErrors(const engine::HttpReply& reply) { return !reply.error.empty(); }

  // Goes with every request when its value holds only letters, digits and blanks.
  static inline std::pair<std::string, std::string> requestHeader;
};

}  // namespace Zandor::Network
