#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/EnumNames.h"
#include "engine/base/OrderedMap.h"

namespace NakamaHttp {

// The standard gRPC set.
NAMED_ENUM(GrpcStatus, OK, CANCELLED, UNKNOWN, INVALID_ARGUMENT, DEADLINE_EXCEEDED, NOT_FOUND, ALREADY_EXISTS,
           PERMISSION_DENIED, RESOURCE_EXHAUSTED, FAILED_PRECONDITION, ABORTED, OUT_OF_RANGE, UNIMPLEMENTED, INTERNAL,
           UNAVAILABLE, DATA_LOSS, UNAUTHENTICATED);

// What an error reply of the game server turns into. Everything else that can go wrong with a call is another
// exception.
class ApiResponseException : public std::runtime_error {
 public:
  ApiResponseException(int httpStatus, const std::string& message, NakamaHttp::GrpcStatus grpcStatus)
      : std::runtime_error(message), HttpStatusCode(httpStatus), GrpcStatusCode(grpcStatus) {}
  // None when the body is not a JSON object.
  static std::optional<ApiResponseException> Read(int httpStatus, std::string_view body);

  bool IsUnAuthenticated() const {
    return GrpcStatusCode == NakamaHttp::GrpcStatus::UNAUTHENTICATED || HttpStatusCode == 401;
  }
  std::string ToString() const;

  int HttpStatusCode;
  NakamaHttp::GrpcStatus GrpcStatusCode;
  engine::OrderedMap<std::string, std::string> Details;
};

}  // namespace NakamaHttp
