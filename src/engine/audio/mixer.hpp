#pragma once
// Groups through which sounds pass, each with a volume in decibels under a name of its own:
//
//   {"groups": [{"name": "Master", "volume": "MasterVolume"},
//               {"name": "Bgm", "volume": "BgmVolume", "parent": "Master"}]}
#include <map>

#include "engine/assets/bundle.hpp"

namespace engine {

class AudioMixerGroup : public Shared {
 public:
  const std::string& Name() const { return name_; }
  float Gain() const;  // 0 to 1 and more, with those of all groups above

 private:
  friend class AudioMixer;
  std::string name_;
  Ref<AudioMixerGroup> parent_;
  float decibels_ = 0;
};

class AudioMixer : public Shared {
 public:
  static Ref<AudioMixer> Read(const AssetFile& file);
  Ref<AudioMixerGroup> FindGroup(std::string_view name) const;  // none when there is none
  bool SetFloat(std::string_view parameter, float decibels);    // false: it has no such parameter

 private:
  std::vector<Ref<AudioMixerGroup>> groups_;
  std::map<std::string, Ref<AudioMixerGroup>, std::less<>> parameters_;
};

}  // namespace engine
