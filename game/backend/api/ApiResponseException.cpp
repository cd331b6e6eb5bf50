/*
 * Reads the error replies of the server from their JSON and writes them as one line of text.
 */
#include "game/backend/api/ApiResponseException.h"

#include "engine/json/JsonValue.h"

namespace NakamaHttp {

std::optional<ApiResponseException> ApiResponseException::Read(int httpStatus, std::string_view body) {
  const auto json = engine::JsonValue::Parse(body);
  if (!json || !json->AsObject()) return {};
  // The code is cast unchecked, so GrpcStatusCode can hold a number that has no name in
  // GrpcStatus.
  ApiResponseException result(httpStatus, (*json)["message"].ToText(),
                              static_cast<NakamaHttp::GrpcStatus>((*json)["code"].ToInt()));
  const engine::JsonValue& error = (*json)["error"];
  // "error" comes in two shapes: a text is kept under the key "error", while an object gives one
  // detail for each of its members.
  if (const std::string* text = error.Text()) result.Details["error"] = *text;
  if (const auto* members = error.AsObject()) {
    for (const auto& [key, value] : *members) result.Details[key] = value.ToText();
  }
  return result;
}

std::string ApiResponseException::ToString() const {
  return "ApiResponseException(HttpStatusCode=" + std::to_string(HttpStatusCode) + ", Message='" + what() +
         "', GrpcStatusCode=" + std::to_string(static_cast<int>(GrpcStatusCode)) + ")";
}

}  // namespace NakamaHttp
