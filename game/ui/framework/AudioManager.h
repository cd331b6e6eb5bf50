#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/base/Vec.h"
#include "game/core/startup/ManagerBase.h"

namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine

namespace GameModule {

// Music and sounds by the paths of their clips, and the player's two switches for them. Of many sounds at once only so
// many start: six in a frame (others wait their turn), two of one clip at a time, and none far from the camera.
class AudioManager : public ToolModule::ManagerBase<AudioManager> {
 public:
  engine::Task<> Init() override;
  // Until then no sounds are played.
  bool initcomplete = false;

  // Goes over to this music, or to silence without a path. Music that was already chosen is not begun again.
  void PlayBGM(std::string_view bgmPath = {});
  // Silent, but it goes on.
  void StopBGM();
  // A sound of the screen, or from where an object of the world stands now. The priority counts among those that wait.
  void PlaySFX(std::string_view sfxPath, const engine::SceneObject* target3D = nullptr, float pitch = 1,
               int priority = 0);

  // A source for this sound alone, always the same one. It plays nothing by itself.
  engine::AudioSource* GetSFXSourceByPath(std::string_view path);

  // Sounds that have not run their length.
  int PlayingCount() const { return int(_playingSFXList.size()); }

  bool IsBgmEnabled() const { return _isBgmEnabled; }
  bool IsSfxEnabled() const { return _isSfxEnabled; }
  // Also kept for the next start.
  void SwitchBgmEnable();
  void SwitchSfxEnable();
  // Called at once with the present state, and whenever it changes.
  template <class... C>
  void RegisterOnBgmSwitch(C... callback) {
    Register(_onBgmEnableChanged, _isBgmEnabled, callback...);
  }
  template <class... C>
  void RegisterOnSfxSwitch(C... callback) {
    Register(_onSfxEnableChanged, _isSfxEnabled, callback...);
  }

  void OnCreated() override;
  void OnTick() override;

 private:
  using Clip = std::shared_ptr<const engine::AudioClip>;
  // All that is known of one clip.
  struct Sound {
    std::string path;
    Clip clip;
    // In seconds of the game.
    double lastPlayTime = -1;
    int playingCount = 0;
    engine::Ref<engine::AudioSource> ownSource;
  };
  struct Request {
    Sound* sound;
    std::optional<engine::Vec3> place;
    float pitch;
    int priority;
  };
  struct PlayingSFXInfo {
    engine::Ref<engine::AudioSource> source;
    float remainingTime;
    Sound* sound;
  };

  template <class... C>
  static void Register(engine::Callbacks<bool>& chain, bool state, C... callback) {
    chain.Add(callback...);
    engine::Callbacks<bool> once;
    once.Add(callback...);
    once(state);
  }
  Sound& SoundOf(std::string_view path);
  engine::Task<Clip> LoadClip(Sound* sound);
  engine::Task<> GoOverTo(Sound* music);
  engine::Task<> LoadSwitches();
  void PlaceListener();
  void ApplyBgmVolume();
  void SaveSwitches();

  bool IsAllowed(const Request& request) const;
  void Wait(const Request& request);
  void Play(const Request& request);
  engine::Task<> LoadAndPlay(Request request);
  void PlaySFXInternal(const Request& request);
  engine::AudioSource* GetSFXSource();
  engine::AudioSource* MakeSource(std::string name);

  engine::Ref<engine::AudioSource> _bgmSource;
  const Sound* wantedBgm_ = nullptr;
  // By key; entries stay where they are.
  std::map<std::string, Sound, std::less<>> sounds_;
  // At rest; the first is used next.
  std::vector<engine::Ref<engine::AudioSource>> allAudioSource;
  std::vector<PlayingSFXInfo> _playingSFXList;
  std::vector<Request> _pendingSFXQueue;
  int _framePlayCount = 0;
  bool _isBgmEnabled = true, _isSfxEnabled = true;
  engine::Callbacks<bool> _onBgmEnableChanged, _onSfxEnableChanged;
};

}  // namespace GameModule
