#pragma once
// Lines that a friend says: some come with the friendship, others can be bought. A tap plays one and shows
// its words; the others fold up.
#include "core/managers.hpp"
#include "engine/audio/clip.hpp"
#include "engine/ui/controls.hpp"
#include "ui/lists/copies.hpp"
#include "ui/lists/scroll_to_item.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/unfold.hpp"

class VoiceItem : public Component {
 public:
  Link<ZWTMPro> voiceTitleText{this, "voiceTitleText"}, voiceDescText{this, "voiceDescText"};
  Link<Node> lockObj{this, "lockObj"}, playImage{this, "playImage"}, stopImage{this, "stopImage"};
  Link<Button> voiceButton{this, "voiceButton"};

  void Fold(bool shown) {  // shown: its words are
    if (std::exchange(isUnfolded_, shown) == shown) return;
    Unfold(*voiceDescText->text(), shown);
    playImage->SetActive(shown);
    stopImage->SetActive(!shown);
  }
  bool IsOpen() const { return isOpen_; }
  void Play() {
    Run(PlaySound(bundle_, clip_));
    Fold(true);
  }

 protected:
  void Show(int title, int words, bool open, std::string bundle, std::string clip) {
    voiceTitleText->SetStringID(title);
    voiceDescText->SetStringID(words);
    SetOpen(open);
    bundle_ = std::move(bundle);
    clip_ = std::move(clip);
    isUnfolded_ = false;
    voiceDescText->node().SetActive(false);
    playImage->SetActive(false);
    stopImage->SetActive(true);
  }
  void SetOpen(bool open) {
    lockObj->SetActive(!open);
    isOpen_ = open;
  }

 private:
  static Task<> PlaySound(std::string bundle, std::string clip);
  std::string bundle_, clip_;
  bool isOpen_ = false, isUnfolded_ = false;
};

template <class Item>
class VoiceList : public Component {
 public:
  Link<Item> voiceItemOrigin{this, "voiceItemOrigin"};  // copied for each

 protected:
  template <class Rows>
  void Fill(const Rows& rows) {
    copies_.Clear();
    items_.clear();
    for (auto& row : rows) {
      auto& item = copies_.Add();
      items_.push_back(&item);
      item.Init(row);
      item.voiceButton->clicked.SubscribeFirst(0.5, this, [this, &item] {
        for (auto& other : items_)
          if (other.get() != &item) other->Fold(false);
        if (!item.IsOpen()) return;
        item.Play();
        if (auto* view = node().template GetInParents<ScrollView>()) Run(ScrollToItem(*view, item.node(), 0.5f));
      });
    }
  }
  std::vector<Handle<Item>> items_;

 private:
  Copies<Item> copies_{voiceItemOrigin};
};

class FriendShipVoiceItem final : public VoiceItem {
 public:
  Link<ZWTMPro> lockText{this, "lockText"};   // the grade that opens it
  Link<Node> lockAniObj{this, "lockAniObj"}, lockAniImage{this, "lockAniImage"};  // cover it until it was announced
  Link<ZWTMPro> lockAniText{this, "lockAniText"};
  Link<Node> particleList{this, "particleList"};  // fly when it opens
  Setting<Ref<AudioClip>> openSound{this, "openSound"};
  Ref<FriendshipAlbumScript> Info;
  void Init(const Ref<FriendshipAlbumScript>& voice);
  std::string Key() const { return "hlv_album_voice_" + Info->voiceName.str(); }
  Task<> LockVoiceOpenAni();
};
class FriendShipVoiceUI final : public VoiceList<FriendShipVoiceItem> {
 public:
  void Init(int unitID);
  void CheckGetNewVoice();  // announces what the player hasn't seen open yet

 private:
  Task<> Announce(std::vector<Handle<FriendShipVoiceItem>> voices);
};

class FriendShipCelebrationVoiceItem final : public VoiceItem {
 public:
  Link<Button> openButton{this, "openButton"};  // buys it
  Link<Node> reddotObj{this, "reddotObj"};      // the player has what it costs
  Ref<UnitCelebrationVoiceListScript> Info;
  void Init(const Ref<UnitCelebrationVoiceListScript>& voice);
  void Refresh();                               // its words may be read just now

 private:
  void Start() override;
};
class FriendShipCelebrationVoiceUI final : public VoiceList<FriendShipCelebrationVoiceItem> {
 public:
  void Init(int unitID);

 private:
  void Start() override;
};
