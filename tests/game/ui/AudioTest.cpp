/*
 * Plays music and sound effects through the one audio manager in stepped time and checks how many
 * sounds play, which clips are still held by the assets manager, and how loud the samples are that
 * the main mixer gives. The fixture needs its camera and an initialised manager before a test body
 * runs. Clips are played through once beforehand where their loading would delay the count. The
 * last test also puts player data into the data manager's statics and takes it out again.
 */
#include "engine/audio/AudioSource.h"
#include "engine/audio/Mixer.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/battle/board/MainCamera.h"
#include "game/core/constants/AssetPaths.h"
#include "game/data/DataManager.h"
#include "game/data/NewUserData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/framework/AudioBtnUI.h"
#include "game/ui/framework/AudioManager.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using engine::Mixer;
using engine::SceneObject;
using GameModule::AudioManager;
using Path = StrConstants::AudioClipPath;

class Audio : public Presentation {
 protected:
  Audio() {
    GameModule::BuildMainCamera(*SceneObject::Create("CameraRoot"));
    // The initialisation is a task that nobody awaits here, so a few frames are stepped for it to
    // go on.
    audio.Init().Forget();
    Seconds(0.1);
  }
  // Each of them once, until it has been loaded and has ended.
  void Load(const std::vector<std::string_view>& paths) {
    for (const std::string_view path : paths) {
      audio.PlaySFX(path);
      Seconds(5);
    }
    // A failure here ends just this helper, not the test that called it.
    ASSERT_EQ(audio.PlayingCount(), 0);
  }
  // The loudest sample of so many seconds, once volumes have settled.
  static float Loudest(double seconds) {
    // These 500 samples, or 250 pairs, are mixed and thrown away, so a volume change at the start
    // does not count.
    std::vector<float> before(500);
    Mixer::Main().Mix(before);
    // The cast comes before the doubling, so the count is even: one second gives 88200 samples.
    std::vector<float> pairs(std::size_t(44100 * seconds) * 2);
    Mixer::Main().Mix(pairs);
    float most = 0;
    for (const float sample : pairs) most = std::max(most, std::abs(sample));
    return most;
  }

  AudioManager& audio = AudioManager::Instance();
  const std::vector<std::string_view> sixSounds{Path::Hit1, Path::Hit2, Path::Put, Path::Put2, Path::Put4, Path::Spawn};
};

TEST_F(Audio, OnlySoManySoundsStartAtOnce) {
  Load(sixSounds);
  Load({Path::Coin});
  // All seven clips are loaded and could start in this frame, but six is the limit, so the coin
  // waits for the next one. A frame of a millisecond is enough to bring the count to 7.
  for (const std::string_view path : sixSounds) audio.PlaySFX(path);
  audio.PlaySFX(Path::Coin);
  EXPECT_EQ(audio.PlayingCount(), 6);
  engine::MainLoop::SteppedFrame(0.001);
  EXPECT_EQ(audio.PlayingCount(), 7);
  Seconds(5);

  // One clip, whatever its path is written like: not twice at once, and not more than two at a time.
  audio.PlaySFX(Path::Win);
  Seconds(0.05);
  audio.PlaySFX("AudiosBundle/SFX/Win");
  EXPECT_EQ(audio.PlayingCount(), 1);
  Seconds(0.1);
  audio.PlaySFX("AudiosBundle/SFX/Win");
  Seconds(0.1);
  audio.PlaySFX(Path::Win);
  EXPECT_EQ(audio.PlayingCount(), 2);
}

TEST_F(Audio, WaitingSoundsMakeRoomForImportantOnes) {
  Load(sixSounds);
  // Six sounds use up the frame's starts, and twenty more of priority `waiting` queue up before
  // `path` is asked for with priority `asked`. At 0 against 0 or 1 against 1 the newcomer is
  // dropped, 1 against 0 plays, and 2 plays even against 2.
  struct Case {
    int waiting, asked;
    std::string_view path;
    bool plays;
  };
  for (const Case& c : {Case{0, 0, Path::Win, false}, Case{0, 1, Path::Lose, true}, Case{1, 1, Path::Build, false},
                        Case{2, 2, Path::Upgrade, true}}) {
    for (const std::string_view path : sixSounds) audio.PlaySFX(path);
    for (int i = 0; i < 20; ++i) audio.PlaySFX(Path::Put, nullptr, 1, c.waiting);
    audio.PlaySFX(c.path, nullptr, 1, c.asked);
    Seconds(5);
    // The reference is still held five seconds later, which tells that the clip was loaded. That
    // is why each case needs a clip of its own.
    EXPECT_EQ(AssetsModule::AssetsManager::Instance().RefCount(c.path) > 0, c.plays) << c.path;
  }
}

TEST_F(Audio, DistanceCountsAcrossTheMap) {
  Load({Path::Hit1});
  const engine::Vec3 camera = GameModule::CameraManager::Instance().MainCamera()->Object().Position();
  SceneObject* target = SceneObject::Create("Target");
  // Only x differs from the camera on the map, so it decides alone: 50.01 is too far and 50 is
  // just near enough.
  target->SetPosition({camera.x + 50.01f, -100, camera.z});
  audio.PlaySFX(Path::Hit1, target);
  EXPECT_EQ(audio.PlayingCount(), 0);
  target->SetPosition({camera.x + 50, -100, camera.z});
  audio.PlaySFX(Path::Hit1, target);
  EXPECT_EQ(audio.PlayingCount(), 1);
}

TEST_F(Audio, PlayersHearMusicAndSoundsAsTheyHaveChosen) {
  Mixer::Main().Listen();
  DataModule::DataManager::newUserData = std::make_unique<DataModule::NewUserData>();
  auto& player = *DataModule::DataManager::newUserData;
  player.playerCustomizationData->isAudioBgmEnable = false;
  // What was loaded too late is not heard.
  audio.PlayBGM(Path::Lose);
  audio.PlayBGM();
  Seconds(0.1);
  EXPECT_EQ(Loudest(1), 0);
  audio.PlayBGM(Path::Battle1);
  Seconds(0.1);
  EXPECT_GT(Loudest(2), 0.02f);
  // Until this flag is set the player's choice is not heeded, so the music was heard although it
  // is switched off.
  DataModule::DataManager::LoadDataCompleted = true;
  Seconds(0.1);
  EXPECT_EQ(Loudest(1), 0);
  audio.PlaySFX(Path::Win);
  Seconds(0.05);
  EXPECT_GT(Loudest(5), 0.05f);

  SceneObject* button = SceneObject::Create("BgmSwitchBtn");
  button->Add<engine::Button>();
  auto* icon = SceneObject::Create("Icon", button)->Add<engine::Image>();
  auto* widget = button->Add<AudioModule::AudioBtnUI>();
  widget->switchOnSprite = "icon/music";
  widget->UpdateState(false);
  EXPECT_FALSE(icon->GetSprite());
  // The click turns the setting on, and the music asked for before is heard without another
  // PlayBGM.
  button->Get<engine::Button>()->OnClick()();
  EXPECT_TRUE(icon->GetSprite());
  EXPECT_TRUE(player.playerCustomizationData->isAudioBgmEnable);
  EXPECT_GT(Loudest(1), 0.02f);
  audio.SwitchSfxEnable();
  audio.PlaySFX(Path::Hit1);
  EXPECT_FALSE(player.playerCustomizationData->isAudioSfxEnable);
  Seconds(5);
  EXPECT_EQ(audio.PlayingCount(), 0);
  audio.PlayBGM();
  EXPECT_EQ(Loudest(1), 0);

  // Both are static and would reach into later tests. The flag goes first, so that it does not
  // promise data that is gone; `player` must not be used after this.
  DataModule::DataManager::LoadDataCompleted = false;
  DataModule::DataManager::newUserData = nullptr;
}

}  // namespace
