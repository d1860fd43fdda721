/*
 * Reads a tree of volume groups from JSON and sets their decibels by parameter name.
 */
#include "engine/audio/mixer.hpp"

#include <nlohmann/json.hpp>

namespace engine {

namespace {
constexpr float Silence = -80;  // decibels

struct GroupText {
  std::string name, volume, parent;
  template <class V>
  void Fields(V& v) {
    v("name", name);
    v("volume", volume);
    v("parent", parent);
  }
};
struct MixerText {
  std::vector<GroupText> groups;
  template <class V>
  void Fields(V& v) {
    v("groups", groups);
  }
};
}  // namespace

float AudioMixerGroup::Gain() const {
  // 0 dB gives 1 and -20 dB gives 0.1; from -80 dB down it is exactly 0, not 0.0001.
  float own = decibels_ <= Silence ? 0 : std::pow(10.f, decibels_ / 20);
  return parent_ ? own * parent_->Gain() : own;
}

Ref<AudioMixer> AudioMixer::Read(const AssetFile& file) {
  MixerText text;
  if (!ReadValue(ReadJson(file.content), text)) throw std::runtime_error("has wrong values");
  Ref<AudioMixer> mixer(new AudioMixer);
  for (auto& one : text.groups) {
    Ref<AudioMixerGroup> group(new AudioMixerGroup);
    group->name_ = one.name;
    // Looks among the groups read so far, so a parent has to be listed before its children;
    // otherwise the group gets none. This also rules out circles, on which Gain would never end.
    group->parent_ = mixer->FindGroup(one.parent);
    mixer->groups_.push_back(group);
    // When two groups state the same volume name, the later one gets it.
    if (!one.volume.empty()) mixer->parameters_[one.volume] = group;
  }
  return mixer;
}
Ref<AudioMixerGroup> AudioMixer::FindGroup(std::string_view name) const {
  for (auto& group : groups_)
    if (group->name_ == name) return group;
  return {};
}
bool AudioMixer::SetFloat(std::string_view parameter, float decibels) {
  auto group = parameters_.find(parameter);
  if (group != parameters_.end()) group->second->decibels_ = decibels;
  return group != parameters_.end();
}

}  // namespace engine
