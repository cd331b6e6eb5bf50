#include <httplib.h>

#include <thread>

#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Panels.h"
#include "game/core/tools/FontTool.h"
#include "game/core/tools/KDMKit.h"
#include "game/core/tools/LocalizeText.h"
#include "game/core/tools/RectTransformExtend.h"
#include "game/core/tools/StartupLanguageHelper.h"
#include "game/core/tools/WebApiClient.h"

namespace {

using engine::SceneObject;
using engine::Vec2;

TEST(ScreenTools, ElementsAtAnEdgeOnlyMoveInwards) {
  engine::Panels::SetScreen(1080, 2220);
  SceneObject* panel = SceneObject::Create("panel");
  panel->SetRect({.size = {1080, 2220}});
  SceneObject* element = SceneObject::Create("element", panel);
  const auto align = [&](Vec2 anchor, Vec2 designed) {
    element->SetRect({.anchorMin = anchor, .anchorMax = anchor, .position = designed});
    ToolModule::RectTransformExtend::AlignToSafeArea(*element, {40, 60});
    return element->RectPosition();
  };
  EXPECT_EQ(align({0, 0.5f}, {10, 7}), Vec2(40, 7));
  EXPECT_EQ(align({0, 0.5f}, {90, 7}), Vec2(90, 7));
  EXPECT_EQ(align({1, 1}, {-10, -100}), Vec2(-40, -100));
  EXPECT_EQ(align({0.5f, 0.5f}, {3, 4}), Vec2(3, 4));
  engine::Scene::Clear();
}

TEST(ScreenTools, TheScreensShapeHasANameOfItsOwn) {
  using KDMTool::DeviceInfo::DeviceDPIType;
  const std::tuple<int, int, DeviceDPIType> shapes[] = {{1080, 2340, DeviceDPIType::SuperNarrow},
                                                        {1080, 1920, DeviceDPIType::Normal},
                                                        {1000, 1800, DeviceDPIType::Normal},
                                                        {1536, 2048, DeviceDPIType::Wide},
                                                        {1080, 2220, DeviceDPIType::Narrow}};
  for (const auto& [width, height, shape] : shapes) {
    engine::Panels::SetScreen(width, height);
    EXPECT_EQ(KDMTool::DeviceInfo::CurrentDeviceDpi(), shape) << width << " x " << height;
  }
}

TEST(Letters, OutlinesFollowTheirSize) {
  using LocalizationModule::LocalizeText;
  const std::pair<float, const char*> sizes[] = {
      {39.9f, "Outline30"}, {40, "Outline40"}, {89, "Outline80"}, {90, "Outline90"}};
  for (const auto& [size, name] : sizes) {
    EXPECT_EQ(engine::EnumName(LocalizeText::ResolveArtVisualFontStyle(size)), name);
  }
}

TEST(Letters, OfTheDeviceFitItsLanguage) {
  const std::vector<std::string> installed = {"/f/arial.ttf", "/f/Hiragino.ttc", "/f/notosanscjk-bold.ttc",
                                              "/f/Odd.ttf"};
  EXPECT_THAT(ToolModule::FontTool::OrderFonts(installed, "Japanese"),
              testing::ElementsAre("/f/notosanscjk-bold.ttc", "/f/Hiragino.ttc", "/f/arial.ttf", "/f/Odd.ttf"));
  EXPECT_EQ(ToolModule::FontTool::OrderFonts(installed, "German").front(), "/f/notosanscjk-bold.ttc");
}

TEST(StartupLanguage, FollowsTheDevice) {
  LocalizationModule::StartupLanguageHelper::EnsureStartupLanguage();
  const std::pair<const char*, const char*> locales[] = {
      {"zh-CN", "Chinese (Simplified)"}, {"zh-HK", "Chinese (Simplified)"}, {"en", "English"}, {"en-US", ""}, {"", ""}};
  for (const auto& [locale, language] : locales) {
    EXPECT_EQ(LocalizationModule::StartupLanguageHelper::LanguageFor(locale), language) << locale;
  }
}

TEST(WebApiClient, TellsTheServersOwnWords) {
  httplib::Server server;
  server.set_keep_alive_max_count(1);
  server.Post("/bad", [](const httplib::Request& request, httplib::Response& response) {
    response.status = 400;
    response.set_content(R"({"error": ")" + request.body + R"("})", "application/json");
  });
  server.Get("/list", [](const httplib::Request&, httplib::Response& response) {
    response.set_content("[1,2,3]", "application/json");
  });
  const std::string address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
  std::thread thread([&] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();

  auto& client = ToolModule::Web::WebApiClient::Instance();
  const auto finish = [](engine::Task<ToolModule::Web::WebResponse> task) {
    while (!task.Done()) engine::MainLoop::SteppedFrame(0.01);
    return task.Take();
  };
  const auto bad = finish(client.SendPostRequest(address + "/bad", "no such thing"));
  EXPECT_FALSE(bad.success);
  EXPECT_EQ(bad.status, 400);
  EXPECT_EQ(client.last_error, "no such thing");
  const auto list = finish(client.SendGetRequest(address + "/list"));
  EXPECT_EQ(client.last_error, "");
  EXPECT_THAT(ToolModule::Web::WebTool::JsonToArray<int>(list.data), testing::ElementsAre(1, 2, 3));
  EXPECT_THAT(ToolModule::Web::WebTool::JsonToArray<int>("no list"), testing::IsEmpty());
  server.stop();
  thread.join();
  EXPECT_NE(finish(client.SendGetRequest(address + "/list")).GetError(), "");
}

}  // namespace
