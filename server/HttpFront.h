#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace server {

struct HttpRequest {
  std::string method;
  // The path's pieces between the slashes, unescaped.
  std::vector<std::string> path;
  std::multimap<std::string, std::string> query;
  std::string body;
  std::string authorization;
  // The header "x-token".
  std::string token;
};

struct HttpReply {
  int status = 200;
  std::string json = "{}";
};

// The JSON that goes with every refusal; the code is one of the standard gRPC set.
HttpReply Refuse(int status, int code, const std::string& message);

// Listens at a socket file that only its owner can reach. Requests run on several threads at once.
class HttpFront {
 public:
  using Answer = std::function<HttpReply(const HttpRequest&)>;

  // The clock gives Unix seconds for the Date header, by which games set their time.
  // A socket that a killed server has left at the file is replaced. Where the disk knows no sockets, another file
  // serves.
  HttpFront(Answer answer, std::function<std::int64_t()> now, const std::string& socketFile);
  // Takes no further requests and finishes the running ones.
  ~HttpFront();

  const std::string& SocketFile() const;

 private:
  struct Listener;
  std::unique_ptr<Listener> listener_;
};

}  // namespace server
