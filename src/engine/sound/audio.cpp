#include "engine/sound/audio.h"

#include <SDL.h>

#include "engine/base/log.h"
#include "engine/sound/synth.h"

namespace engine {
namespace {

using Samples = std::shared_ptr<const std::vector<float>>;

struct Voice {
  Samples samples;
  size_t at = 0;

  // Adds its next samples; false when it has come to its end.
  bool Mix(std::span<float> out, float volume, bool loops) {
    if (!samples || samples->empty()) return false;
    for (float& sample : out) {
      if (at == samples->size()) {
        if (!loops) return false;
        at = 0;
      }
      sample += (*samples)[at++] * volume;
    }
    return true;
  }
};

constexpr size_t kMostVoices = 24;

}  // namespace

struct Audio::Impl {
  SDL_AudioDeviceID device = 0;
  std::map<std::string, std::vector<Tone>> sounds;
  std::map<std::string, Samples> rendered;
  std::map<std::string, Tune> tunes;
  std::string music_name;

  // The sound device's thread reads these, so they are changed only under `mutex`.
  std::mutex mutex;
  std::vector<Voice> effects;
  Voice loop, music;
  float music_volume = 1;
  bool music_muted = false, effects_muted = false;

  // A tune takes a tenth of a second to render. Last, so that it ends before what it uses.
  std::jthread composer;

  void Mix(std::span<float> out) {
    std::ranges::fill(out, 0.f);
    const std::lock_guard lock(mutex);
    music.Mix(out, music_muted ? 0 : music_volume * 0.5f, true);
    const float volume = effects_muted ? 0 : 0.7f;
    loop.Mix(out, volume, true);
    std::erase_if(effects, [&](Voice& voice) { return !voice.Mix(out, volume, false); });
    for (float& sample : out) sample = std::tanh(sample);  // many at once get no harsher
  }

  Samples Find(const std::string& name) {
    if (!device) return nullptr;
    if (const auto found = rendered.find(name); found != rendered.end()) return found->second;
    const auto sound = sounds.find(name);
    if (sound == sounds.end()) {
      LogError("there is no sound \"" + name + "\"");
      return nullptr;
    }
    return rendered[name] = std::make_shared<const std::vector<float>>(synth::Render(sound->second));
  }

  void SetMusic(Samples samples) {
    const std::lock_guard lock(mutex);
    music = {std::move(samples)};
  }
};

Audio& Audio::Get() {
  static Audio audio;
  return audio;
}

Audio::Audio() : impl_(std::make_unique<Impl>()) {
  const char* driver = SDL_getenv("SDL_AUDIODRIVER");
  if ((driver && std::string_view(driver) == "dummy") || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
  SDL_AudioSpec wanted{.freq = synth::kRate, .format = AUDIO_F32SYS, .channels = 1, .samples = 1024};
  wanted.userdata = impl_.get();
  wanted.callback = [](void* self, uint8_t* out, int bytes) {
    static_cast<Impl*>(self)->Mix({reinterpret_cast<float*>(out), static_cast<size_t>(bytes) / sizeof(float)});
  };
  impl_->device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (impl_->device) SDL_PauseAudioDevice(impl_->device, 0);
}

Audio::~Audio() {
  if (impl_->device) SDL_CloseAudioDevice(impl_->device);
}

void Audio::DefineSound(const std::string& name, std::vector<Tone> tones) {
  impl_->rendered.erase(name);
  impl_->sounds[name] = std::move(tones);
}

void Audio::DefineMusic(const std::string& name, Tune tune) { impl_->tunes[name] = tune; }
bool Audio::HasMusic(const std::string& name) const { return impl_->tunes.contains(name); }

void Audio::Play(const std::string& sound) {
  const Samples samples = impl_->Find(sound);
  if (!samples) return;
  const std::lock_guard lock(impl_->mutex);
  if (impl_->effects.size() < kMostVoices) impl_->effects.push_back({samples});
}

void Audio::PlayLoop(const std::string& sound) {
  const Samples samples = impl_->Find(sound);
  const std::lock_guard lock(impl_->mutex);
  impl_->loop = {samples};
}

void Audio::StopLoop() {
  const std::lock_guard lock(impl_->mutex);
  impl_->loop = {};
}

void Audio::PlayMusic(const std::string& name) {
  if (name == impl_->music_name) return;
  const auto tune = impl_->tunes.find(name);
  if (tune == impl_->tunes.end()) {
    LogError("there is no music \"" + name + "\"");
    return;
  }
  StopMusic();
  impl_->music_name = name;
  if (!impl_->device) return;
  impl_->composer = std::jthread([this, tune = tune->second](const std::stop_token& stopped) {
    auto samples = std::make_shared<const std::vector<float>>(synth::Render(tune));
    if (!stopped.stop_requested()) impl_->SetMusic(std::move(samples));
  });
}

void Audio::StopMusic() {
  impl_->composer = {};  // waits for a tune that is still being made
  impl_->SetMusic(nullptr);
  impl_->music_name.clear();
}

void Audio::SetMusicVolume(float volume) {
  const std::lock_guard lock(impl_->mutex);
  impl_->music_volume = std::clamp(volume, 0.f, 1.f);
}
void Audio::MuteMusic(bool mute) {
  const std::lock_guard lock(impl_->mutex);
  impl_->music_muted = mute;
}
void Audio::MuteEffects(bool mute) {
  const std::lock_guard lock(impl_->mutex);
  impl_->effects_muted = mute;
}

const std::string& Audio::CurrentMusic() const { return impl_->music_name; }

}  // namespace engine
