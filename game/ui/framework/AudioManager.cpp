/*
 * Plays one piece of music at a time and many short sounds, and keeps the player's switches for
 * both. Clips are loaded on first use and kept in sounds_, whose entries the requests, loads and
 * playing sounds point to. PlaySFX either starts a sound, refuses it or puts it in a queue that
 * OnTick works off. Sources for short sounds go round: taken from allAudioSource, listed in
 * _playingSFXList while they sound, and put back by OnTick when their time is up.
 */
#include "game/ui/framework/AudioManager.h"

#include <algorithm>

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/NewUserData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

using engine::AudioListener;
using engine::AudioSource;
using engine::SceneObject;
using engine::Task;

namespace GameModule {
namespace {

constexpr std::size_t maxAudioSouceNumber = 100, kMostWaiting = 20;
constexpr int MAX_PLAYS_PER_FRAME = 6, MAX_SAME_SFX_CONCURRENT = 2;
constexpr double MIN_SFX_INTERVAL = 0.08;
// From the camera, as the map has it.
constexpr float kFarthest = 50;

// Null as long as there is no player data.
DataModule::PlayerCustomizationData* Record() {
  const auto& player = DataModule::DataManager::newUserData;
  return player ? player->playerCustomizationData.get() : nullptr;
}

}  // namespace

void AudioManager::OnCreated() {
  _bgmSource = SceneObject::Create("BgmSource", &Object())->Add<AudioSource>();
  _bgmSource->SetLoop(true);
  // One more than the limit, since IsAllowed still lets a sound through while exactly 100 are
  // playing.
  _playingSFXList.reserve(maxAudioSouceNumber + 1);
  _pendingSFXQueue.reserve(kMostWaiting);
}

Task<> AudioManager::Init() {
  // Not awaited, because it waits for the player's data while Init goes on. Until it is done both
  // switches stand at their default, on.
  LoadSwitches().Forget();
  PlayBGM(StrConstants::AudioClipPath::Bgm1);
  EventModule::EventManager::Instance().StartListeningOnce(StrConstants::Events::GameStarted, this,
                                                           &AudioManager::PlaceListener);
  initcomplete = true;
  co_return;
}

Task<> AudioManager::LoadSwitches() {
  co_await engine::Until([] { return DataModule::DataManager::LoadDataCompleted; });
  _isBgmEnabled = Record()->isAudioBgmEnable;
  _isSfxEnabled = Record()->isAudioSfxEnable;
  // Whoever registered before the data was there was told the defaults, and now hears the saved
  // state.
  _onBgmEnableChanged(_isBgmEnabled);
  _onSfxEnableChanged(_isSfxEnabled);
  ApplyBgmVolume();
}

void AudioManager::PlaceListener() {
  SceneCamera* camera = CameraManager::Instance().MainCamera();
  if (!camera) return;
  // The camera's own listener goes, as the one on the child made below takes its place.
  engine::Destroy(camera->Object().Get<AudioListener>());
  // Between the camera and what it looks at, so that left and right are heard apart.
  SceneObject* ears = SceneObject::Create("AudioListener", &camera->Object());
  ears->SetLocalPosition({0, -2, 16});
  ears->Add<AudioListener>();
}

AudioManager::Sound& AudioManager::SoundOf(std::string_view path) {
  const std::string_view key = AssetsModule::AssetsManager::KeyOf(path);
  const auto known = sounds_.find(key);
  // Paths with the same key share one entry. Entries must not be erased while requests, loads or
  // playing sounds hold pointers to them; a std::map keeps those pointers valid when others are
  // added.
  return known != sounds_.end() ? known->second : sounds_.emplace(key, Sound{std::string(key)}).first->second;
}

Task<AudioManager::Clip> AudioManager::LoadClip(Sound* sound) {
  // Without a clip the entry stays as it was, so the next request tries to load it again.
  if (!sound->clip) {
    Clip loaded = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::AudioClip>(sound->path);
    sound->clip = std::move(loaded);
  }
  co_return sound->clip;
}

// --- Music

void AudioManager::PlayBGM(std::string_view bgmPath) {
  // Cleared first, so that music still being loaded finds that it is no longer wanted, also when
  // silence was asked for.
  wantedBgm_ = nullptr;
  if (bgmPath.empty()) {
    _bgmSource->Stop();
  } else {
    GoOverTo(&SoundOf(bgmPath)).Forget();
  }
}

// The last choice wins. If B is chosen while A is being loaded, wantedBgm_ points to B when A
// arrives, and A is dropped. A clip that is already playing is left alone, since setting it again
// would start it over.
Task<> AudioManager::GoOverTo(Sound* music) {
  wantedBgm_ = music;
  const Clip clip = co_await LoadClip(music);
  // Something else may have been chosen while it was loaded.
  if (!clip || wantedBgm_ != music || (_bgmSource->Clip() == clip && _bgmSource->IsPlaying())) co_return;
  _bgmSource->SetClip(clip);
  _bgmSource->Play();
}

void AudioManager::StopBGM() {
  // The clip is not stopped; ApplyBgmVolume is what raises the volume again.
  _bgmSource->SetVolume(0);
}

void AudioManager::ApplyBgmVolume() {
  _bgmSource->SetVolume(_isBgmEnabled ? 1 : 0);
}

// --- Switches

void AudioManager::SwitchBgmEnable() {
  _isBgmEnabled = !_isBgmEnabled;
  ApplyBgmVolume();
  SaveSwitches();
  _onBgmEnableChanged(_isBgmEnabled);
}

void AudioManager::SwitchSfxEnable() {
  _isSfxEnabled = !_isSfxEnabled;
  SaveSwitches();
  _onSfxEnableChanged(_isSfxEnabled);
}

void AudioManager::SaveSwitches() {
  DataModule::PlayerCustomizationData* record = Record();
  // Without a record the switch still works, but nothing is saved.
  if (!record) return;
  record->isAudioBgmEnable = _isBgmEnabled;
  record->isAudioSfxEnable = _isSfxEnabled;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
}

// --- Sounds

void AudioManager::PlaySFX(std::string_view sfxPath, const SceneObject* target3D, float pitch, int priority) {
  if (!initcomplete || !_isSfxEnabled || engine::Trim(sfxPath).empty()) return;
  Request request{&SoundOf(sfxPath), {}, pitch, priority};
  // The position is copied now, so the sound stays where the object stood even if it moves or goes
  // while the clip is loaded.
  if (target3D) request.place = target3D->Position();
  if (_framePlayCount >= MAX_PLAYS_PER_FRAME) {
    Wait(request);
  } else if (IsAllowed(request)) {
    Play(request);
  }
}

bool AudioManager::IsAllowed(const Request& request) const {
  const Sound& sound = *request.sound;
  if (_playingSFXList.size() > maxAudioSouceNumber) return false;
  // A negative lastPlayTime means never played. After a start at 12.00, the same sound is refused
  // at 12.05 and may start again at 12.10.
  if (sound.lastPlayTime >= 0 && engine::Clock::GameTime() - sound.lastPlayTime < MIN_SFX_INTERVAL) return false;
  if (sound.playingCount >= MAX_SAME_SFX_CONCURRENT) return false;
  // Distance counts only for sounds with a place, and only when there is a camera to measure from.
  const SceneCamera* camera = request.place ? CameraManager::Instance().MainCamera() : nullptr;
  if (!camera) return true;
  const engine::Vec3 way = *request.place - camera->Object().Position();
  return way.Ground().Length() <= kFarthest;
}

void AudioManager::Wait(const Request& request) {
  auto& queue = _pendingSFXQueue;
  if (request.priority >= 1) {
    const auto lower =
        std::find_if(queue.begin(), queue.end(), [&](const Request& r) { return r.priority < request.priority; });
    if (lower != queue.end()) queue.erase(lower);
  }
  if (queue.size() >= kMostWaiting) {
    // With twenty waiting at priority 1, a new 0 or 1 is dropped, while a new 2 has already
    // removed the first of them above and joins the end. With twenty at priority 2, a new 2 finds
    // none lower and replaces the last.
    if (request.priority < 2) return;
    queue.pop_back();
  }
  queue.push_back(request);
}

void AudioManager::Play(const Request& request) {
  if (request.sound->clip) {
    PlaySFXInternal(request);
  } else {
    LoadAndPlay(request).Forget();
  }
}

// Takes the request by value, because the caller's own is gone by the time the load resumes.
Task<> AudioManager::LoadAndPlay(Request request) {
  if (co_await LoadClip(request.sound)) PlaySFXInternal(request);
}

void AudioManager::PlaySFXInternal(const Request& request) {
  Sound& sound = *request.sound;
  // Counted only once the clip is there, so a sound whose clip fails to load takes up no place.
  sound.lastPlayTime = engine::Clock::GameTime();
  ++sound.playingCount;
  ++_framePlayCount;
  AudioSource* source = GetSFXSource();
  source->SetSpatialBlend(request.place ? 1 : 0);
  if (request.place) source->Object().SetPosition(*request.place);
  source->SetPitch(request.pitch);
  source->PlayOneShot(sound.clip);
  _playingSFXList.push_back({source, sound.clip->Length(), &sound});
}

AudioSource* AudioManager::GetSFXSource() {
  // A source may have been destroyed while at rest; its empty reference is thrown away and the
  // next one tried.
  while (!allAudioSource.empty()) {
    AudioSource* source = allAudioSource.front().Get();
    allAudioSource.erase(allAudioSource.begin());
    if (source) return source;
  }
  return MakeSource("SfxSource");
}

AudioSource* AudioManager::GetSFXSourceByPath(std::string_view path) {
  Sound& sound = SoundOf(path);
  // This source never enters allAudioSource, so other sounds cannot borrow it. It is made again if
  // it was destroyed.
  if (!sound.ownSource) sound.ownSource = MakeSource(sound.path);
  return sound.ownSource.Get();
}

AudioSource* AudioManager::MakeSource(std::string name) {
  auto* source = SceneObject::Create(std::move(name), &Object())->Add<AudioSource>();
  source->SetDistances(7, 17);
  return source;
}

void AudioManager::OnTick() {
  _framePlayCount = 0;
  // Sounds that start now are limited by _framePlayCount. Those whose clips must still be loaded
  // do not raise it yet, so i limits them.
  for (int i = 0; i < MAX_PLAYS_PER_FRAME && !_pendingSFXQueue.empty() && _framePlayCount < MAX_PLAYS_PER_FRAME; ++i) {
    const Request next = _pendingSFXQueue.front();
    _pendingSFXQueue.erase(_pendingSFXQueue.begin());
    Play(next);
  }
  // Goes backwards so that erasing skips nothing: after entry 3 is removed, entry 2 is still in
  // its place.
  for (std::size_t i = _playingSFXList.size(); i-- > 0;) {
    PlayingSFXInfo& playing = _playingSFXList[i];
    playing.remainingTime -= engine::Clock::DeltaTime();
    if (playing.remainingTime > 0) continue;
    --playing.sound->playingCount;
    allAudioSource.push_back(playing.source);
    // Must come last, since playing refers into this vector and is no longer valid after the
    // erase.
    _playingSFXList.erase(_playingSFXList.begin() + std::ptrdiff_t(i));
  }
}

}  // namespace GameModule
