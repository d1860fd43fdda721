/*
 * Plays clips and streams through OpenAL, on one device at a time, which may vanish and come back.
 * Follow notes that a source has changed; Update, run in the Draw phase of the loop, brings the
 * source's voice in line with it. Each opened device gets a new number. Clip buffers and streams
 * remember the number they were made under, since OpenAL's ids mean nothing on another device.
 */
#include "engine/audio/output.hpp"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <cstring>

#include "engine/audio/source.hpp"
#include "engine/loop.hpp"

namespace engine {

struct AudioOutput::Voice {
  ALuint id = 0;
  Ref<AudioClip> clip;
  int heard = -1;  // up to which of the source's changes it has followed
};

namespace {

using Voice = AudioOutput::Voice;
struct Buffer {
  ALuint id = 0;
  int device;
  ~Buffer();
};
struct Device {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  int number = 0;  // counts the devices that were opened; 0 while there is none
  int opened = 0, recorderRate = 0;
  bool wanted = false;  // speakers, as soon as there are some
  std::string tried;    // the system's speakers when none could be opened
  double checked = 0;
  std::map<AudioSource*, Voice> voices;
  Event<bool> changed;
};
Device& The() {
  // Never deleted, so that a clip destroyed at the program's end can still ask for the device's
  // number.
  static auto& device = *new Device;
  static const bool driven = (Loop::Add(Loop::Phase::Draw, AudioOutput::Update), true);
  (void)driven;
  return device;
}
Buffer::~Buffer() {
  // After a change of device the same id may belong to another buffer, and the old one went with
  // its device.
  if (device == The().number) alDeleteBuffers(1, &id);
}

bool Use(ALCdevice* device, const ALCint* attributes) {
  auto& the = The();
  Audio::Close();
  the.device = device;
  the.context = device ? alcCreateContext(device, attributes) : nullptr;
  if (!the.context || !alcMakeContextCurrent(the.context)) {
    Audio::Close();
    return false;
  }
  // `opened` isn't reset by Close, so a number doesn't return and old ids can't pass for new ones.
  the.number = ++the.opened;
  return true;
}

ALuint BufferOf(const AudioClip& clip) {
  auto held = std::static_pointer_cast<Buffer>(clip.buffer);
  // One buffer serves all sources of a clip, and is made again on the first use after a change of
  // device.
  if (!held || held->device != The().number) {
    held = std::make_shared<Buffer>();
    held->device = The().number;
    alGenBuffers(1, &held->id);
    alBufferData(held->id, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip.samples.data(),
                 ALsizei(clip.samples.size() * 2), clip.rate);
    clip.buffer = held;
  }
  return held->id;
}

void Silence(Voice& voice) {
  // The source goes before the clip is let go: OpenAL doesn't delete a buffer that a source still
  // uses. Resetting `heard` to -1 makes Sound set the voice up again.
  if (voice.id) alDeleteSources(1, &voice.id);
  voice = {};
}

}  // namespace

// The device ------------------------------------------------------------------------------------

// The names of all that the system has
static std::string Speakers() {
  // The names follow each other, each ended by a zero, with an empty one last: "A\0B\0\0" becomes
  // "A\nB\n".
  const char* names = alcGetString(nullptr, ALC_ALL_DEVICES_SPECIFIER);
  std::string all;
  for (; names && *names; names += std::strlen(names) + 1) all += names, all += '\n';
  return all;
}

bool Audio::Open() {
  auto& the = The();
  the.recorderRate = 0;
  the.tried = Speakers();
  bool opened = Use(alcOpenDevice(nullptr), nullptr);
  // Set after Use, whose Close clears it, and also on failure, so that KeepSpeakers goes on
  // looking.
  the.wanted = true;
  if (!opened) LogWarning("there are no speakers: sound plays in silence until there are");
  return opened;
}
bool Audio::OpenRecorder(int rate) {
  const ALCint attributes[] = {
      ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, rate, 0};
  The().recorderRate = rate;
  return Use(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}
std::vector<float> Audio::Record(double seconds) {
  // Half a second at 48000 is 24000 frames, or 48000 floats. After Close the rate is still known,
  // and the answer is silence of that length.
  auto frames = ALCsizei(seconds * The().recorderRate);
  std::vector<float> samples(std::size_t(frames) * 2);
  if (The().recorderRate && The().number) alcRenderSamplesSOFT(The().device, samples.data(), frames);
  return samples;
}
void Audio::Close() {
  auto& the = The();
  // Done while context and number still hold, so that buffers let go here are deleted. The entries
  // stay in the map, and playing sources are heard again on the next device.
  for (auto& [source, voice] : the.voices) Silence(voice);
  the.number = 0;
  the.wanted = false;
  alcMakeContextCurrent(nullptr);
  if (the.context) alcDestroyContext(std::exchange(the.context, nullptr));
  if (the.device) alcCloseDevice(std::exchange(the.device, nullptr));
}
Event<bool>& Audio::ConfigurationChanged() { return The().changed; }

// Sources ---------------------------------------------------------------------------------------

void AudioOutput::Follow(AudioSource& source) {
  ++source.changes_;
  // Keeps a voice that is there already; Sound sees from the changed count that it is out of date.
  The().voices.try_emplace(&source);
}
void AudioOutput::Forget(AudioSource& source) {
  auto voice = The().voices.find(&source);
  if (voice == The().voices.end()) return;
  Silence(voice->second);
  The().voices.erase(voice);
}

void AudioOutput::Sound(AudioSource& source, Voice& voice) {
  if (voice.heard != source.changes_) {
    Silence(voice);
    voice.heard = source.changes_;
    if (!source.IsPlaying()) return;
    voice.clip = source.playing_;
    alGenSources(1, &voice.id);
    alSourcei(voice.id, AL_BUFFER, ALint(BufferOf(*voice.clip)));
    alSourcei(voice.id, AL_SOURCE_RELATIVE, AL_TRUE);
    // Starts where the source is by its own clock, so that after a change of device a sound goes
    // on instead of beginning again.
    alSourcef(voice.id, AL_SEC_OFFSET, float(source.Time()));
    alSourcePlay(voice.id);
  }
  if (!voice.id) return;
  float group = source.group ? source.group->Gain() : 1;
  alSourcef(voice.id, AL_GAIN, source.mute ? 0 : Clamp01(source.volume) * group);
  alSourcei(voice.id, AL_LOOPING, source.loop.value);
}

static bool Connected() {
  auto& the = The();
  // Where the extension is missing, an open device counts as connected.
  ALCint connected = the.number > 0;
  if (connected && alcIsExtensionPresent(the.device, "ALC_EXT_disconnect"))
    alcGetIntegerv(the.device, ALC_CONNECTED, 1, &connected);
  return connected;
}
static void KeepSpeakers() {  // they may go, and come back
  constexpr double LookAgain = 3;
  auto& the = The();
  if (!the.wanted || Clock::Real() - the.checked < LookAgain) return;
  the.checked = Clock::Real();
  // Noted before Open replaces the number. Without a device, opening is tried again only when the
  // list of speakers differs from that of the last attempt.
  bool lost = the.number;
  if (Connected() || (!lost && Speakers() == the.tried)) return;
  // A lost device is reported even when no other could be opened.
  if (Audio::Open() || lost) the.changed.Fire(true);
}

void AudioOutput::Update() {
  auto& the = The();
  KeepSpeakers();
  for (auto at = the.voices.begin(); at != the.voices.end();) {
    auto& [source, voice] = *at;
    if (the.number) Sound(*source, voice);
    // Without a voice this stands, and the entry lives as long as its source plays or is paused.
    ALint state = AL_STOPPED;
    if (voice.id) alGetSourcei(voice.id, AL_SOURCE_STATE, &state);
    if (source->IsPlaying() || source->paused_ || state == AL_PLAYING) {
      ++at;
      continue;
    }  // its last moments are still heard
    Silence(voice);
    at = the.voices.erase(at);
  }
}

// Streams ---------------------------------------------------------------------------------------

AudioStream::~AudioStream() { Clear(); }

void AudioStream::Push(const std::vector<std::int16_t>& stereo) {
  // Without a device the sound is dropped, not kept for later.
  if (!The().number || stereo.empty()) return;
  if (device_ != The().number) {
    device_ = The().number;
    // These ids went with the old device, so they are forgotten and not deleted.
    buffers_.clear();
    alGenSources(1, &voice_);
    alSourcei(voice_, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(voice_, AL_GAIN, gain_);
  }
  // Buffers already heard must leave the queue first: a stopped source starts at the queue's
  // beginning and would play them again.
  Unqueue();
  ALuint buffer;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, AL_FORMAT_STEREO16, stereo.data(), ALsizei(stereo.size() * 2), rate_);
  alSourceQueueBuffers(voice_, 1, &buffer);
  buffers_.push_back(buffer);
  ALint state;
  alGetSourcei(voice_, AL_SOURCE_STATE, &state);
  // A source stops when its queue runs dry, so new sound has to start it again.
  if (state != AL_PLAYING && !paused_) alSourcePlay(voice_);
}
void AudioStream::Unqueue() {
  ALint heard = 0;
  alGetSourcei(voice_, AL_BUFFERS_PROCESSED, &heard);
  for (; heard > 0 && !buffers_.empty(); --heard) {
    ALuint buffer;
    alSourceUnqueueBuffers(voice_, 1, &buffer);
    alDeleteBuffers(1, &buffer);
    // OpenAL gives buffers back in the order they were queued, so it is the first that goes.
    buffers_.erase(buffers_.begin());
  }
}
void AudioStream::SetGain(float gain) {
  gain_ = gain;
  if (device_ && device_ == The().number) alSourcef(voice_, AL_GAIN, gain);
}
void AudioStream::Pause(bool paused) {
  paused_ = paused;
  if (!device_ || device_ != The().number) return;
  if (paused) alSourcePause(voice_);
  else if (!buffers_.empty()) alSourcePlay(voice_);
}
void AudioStream::Clear() {
  if (device_ && device_ == The().number) {
    alSourceStop(voice_);
    // Takes the whole queue off the source; buffers still queued could not be deleted.
    alSourcei(voice_, AL_BUFFER, 0);
    alDeleteBuffers(ALsizei(buffers_.size()), buffers_.data());
    alDeleteSources(1, &voice_);
  }
  buffers_.clear();
  // The next Push makes a new source, with the gain and the pause that were set before.
  device_ = 0;
}

}  // namespace engine
