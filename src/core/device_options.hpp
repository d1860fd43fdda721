#pragma once
// The few options that belong to the device and not to the player. Their file can only be read with the key that it was
// written with.
#include "client.hpp"

struct SaveOptionData {
  std::int32_t lowMemory = 0;
  float volumeBG = 0.5f, volumeEffect = 0.5f;

  template <class V>
  void Fields(V& v) {
    v("lowMemory", lowMemory);
    v("volumeBG", volumeBG);
    v("volumeEffect", volumeEffect);
  }
};

class ZROption final : public Component {
 public:
  Setting<std::string> key{this, "key"};
  SaveOptionData optionData;

  void LoadData();                           // where there is nothing to read, the usual values are written
  void SaveData() const;
};
