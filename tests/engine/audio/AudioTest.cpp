/*
 * Checks playing sound, from single sources up to the mixer's output. The fixture opens no device:
 * its tests pull samples out of the main mixer themselves, so a clip moves on only as they listen,
 * and they judge loudness by the highest sample. Further tests read sound files of the build and
 * play through SDL's dummy driver, where time is real.
 */
#include <chrono>
#include <thread>

#include "engine/audio/AudioSource.h"
#include "engine/scene/Scene.h"

#include "BuildPaths.h"

namespace engine {

// The main mixer is shared by these tests, so each clears the scene, and with it its source, when
// it ends.
class Audio : public testing::Test {
 protected:
  Audio() { Mixer::Main().Listen(); }
  ~Audio() override { Scene::Clear(); }

  // The loudest left and right sample of the next frames, once volumes have settled.
  static Vec2 Hear(int frames) {
    // These 500 values are 250 stereo frames that are thrown away, so Hear(n) moves the sound on
    // by n + 250 frames.
    std::vector<float> before(500);
    Mixer::Main().Mix(before);
    std::vector<float> pairs(static_cast<std::size_t>(frames) * 2);
    Mixer::Main().Mix(pairs);
    Vec2 peak;
    for (std::size_t i = 0; i < pairs.size(); i += 2) {
      peak.x = std::max(peak.x, std::abs(pairs[i]));
      peak.y = std::max(peak.y, std::abs(pairs[i + 1]));
    }
    return peak;
  }

  // 4410 samples at 44100 a second last 0.1 seconds, with the constant value 0.5 as their peak.
  std::shared_ptr<const AudioClip> clip_ = AudioClip::FromSamples(std::vector<float>(4410, 0.5f), 1, 44100);
  AudioSource* source_ = SceneObject::Create("source")->Add<AudioSource>();
};

TEST_F(Audio, PlaysAClipOnceOrRound) {
  EXPECT_FLOAT_EQ(clip_->Length(), 0.1f);
  source_->SetClip(clip_);
  source_->Play();
  // This takes 4250 of the 4410 frames, so the clip still plays; the next 750 carry it past its
  // end.
  EXPECT_NEAR(Hear(4000).x, 0.5f, 1e-4f);
  EXPECT_TRUE(source_->IsPlaying());
  Hear(500);
  EXPECT_FALSE(source_->IsPlaying());

  source_->SetLoop(true);
  source_->SetPitch(2);
  source_->Play();
  // At double pitch these 44350 frames are about 20 rounds of the clip, so sound after them shows
  // that it loops.
  Hear(44100);
  EXPECT_NEAR(Hear(100).y, 0.5f, 1e-4f);
  source_->SetVolume(0);
  EXPECT_EQ(Hear(100).x, 0);
  source_->Stop();
  source_->SetVolume(1);
  EXPECT_EQ(Hear(100).x, 0);

  source_->SetLoop(false);
  source_->PlayOneShot(clip_);
  source_->PlayOneShot(clip_);
  // One shot alone would give 0.5, so the bound shows that both are heard at once.
  EXPECT_GT(Hear(100).x, 0.85f);
  Destroy(&source_->Object());
  Scene::EndFrame();
  EXPECT_EQ(Hear(100).x, 0);
}

TEST_F(Audio, DistanceAndSideMatterByTheBlend) {
  Mixer::Main().SetListener({0, 0, 0}, {1, 0, 0});
  const auto hear = [&](Vec3 at, float blend) {
    source_->Object().SetPosition(at);
    source_->SetSpatialBlend(blend);
    source_->PlayOneShot(clip_);
    const Vec2 peak = Hear(100);
    // Stopped here, or the rest of this shot would add to the next measurement.
    source_->Stop();
    return peak;
  };
  EXPECT_NEAR(hear({0, 0, 50}, 0).x, 0.5f, 1e-4f);
  // Up to distance 7 the sound is full, then it falls as 7 / distance: at 14 it is half of 0.5.
  // From 17 on it falls no further, so 40 gives 0.5 * 7 / 17, about 0.21.
  EXPECT_NEAR(hear({0, 0, 7}, 1).x, 0.5f, 1e-4f);
  EXPECT_NEAR(hear({0, 0, 14}, 1).x, 0.25f, 1e-4f);
  EXPECT_NEAR(hear({0, 0, 40}, 1).x, 0.5f * 7 / 17, 1e-4f);
  const Vec2 right = hear({5, 0, 5}, 1);
  EXPECT_GT(right.y, right.x * 1.5f);
}

TEST_F(Audio, ReadsTheSoundsOfTheBuild) {
  const auto click = AudioClip::Load(BF_BUILD_DIR "/assets/sound/ButtonClick.ogg");
  ASSERT_TRUE(click) << click.Error();
  EXPECT_LT((*click)->Length(), 0.3f);
  EXPECT_EQ((*click)->Channels(), 2);
  EXPECT_EQ(AudioClip::Load("nowhere.ogg").Error(), "nowhere.ogg: cannot be read");

  // Music is decoded while it plays, and its end runs into its start.
  const auto loaded = AudioClip::Load(BF_BUILD_DIR "/assets/sound/Battle1.ogg");
  ASSERT_TRUE(loaded) << loaded.Error();
  const auto& music = *loaded;
  EXPECT_GT(music->Length(), 60);
  AudioClip::Reader reader(*music);
  std::vector<float> pairs(static_cast<std::size_t>(music->Samples()) * 2 + 2000);
  // Reading 1000 frames more than the piece has is possible only by starting over.
  EXPECT_EQ(reader.Read(pairs.data(), music->Samples() + 1000, true), music->Samples() + 1000);
  float jump = 0;
  // Compares neighbouring samples of the left channel, 200 frames to either side of the seam; a
  // large step there would be heard as a click.
  for (int i = music->Samples() - 200; i < music->Samples() + 200; ++i) {
    jump =
        std::max(jump, std::abs(pairs[static_cast<std::size_t>(i) * 2 + 2] - pairs[static_cast<std::size_t>(i) * 2]));
  }
  EXPECT_LT(jump, 0.12f);
}

// Without a device nothing hears them, nothing is kept and nothing fails.
TEST(Mixer, PlaysOnADeviceOrNot) {
  Mixer mixer;
  const auto clip = AudioClip::FromSamples(std::vector<float>(441, 0.1f), 1, 44100);
  setenv("SDL_AUDIODRIVER", "none such", 1);
  EXPECT_FALSE(mixer.OpenDevice());
  EXPECT_FALSE(mixer.IsPlaying(mixer.Start(clip, {})));
  EXPECT_FALSE(mixer.IsPlaying(mixer.Start(nullptr, {})));

  setenv("SDL_AUDIODRIVER", "dummy", 1);
  ASSERT_TRUE(mixer.OpenDevice());
  const auto playing = mixer.Start(clip, {});
  // The clip lasts 0.01 seconds; the loop waits up to 5 seconds for the device to play it.
  for (int i = 0; i < 500 && mixer.IsPlaying(playing); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_FALSE(mixer.IsPlaying(playing));
  mixer.CloseDevice();
  EXPECT_FALSE(mixer.IsPlaying(mixer.Start(clip, {})));
}

}  // namespace engine
