// The choice of a channel: all channels in one list, or one list for each of the first three groups.
#include "core/service_info.hpp"
#include "model/popups/hub.hpp"
#include "scenes/auth/channels.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/animations.hpp"

namespace {

// One channel in a list. The plain and the selected look have labels of their own, and Init fills
// both, so Select only has to switch selectObj.
class SelectServerScrollViewItem final : public BaseScrollViewItem<Ref<ChannelInfo>> {
 public:
  Link<ZWTMPro> noneTitle{this, "noneTitle"};
  Link<Node> selectObj{this, "selectObj"};  // the selected look, over the plain one
  Link<ZWTMPro> selectTitle{this, "selectTitle"};
  Link<UIOpenAni> selectAnimation{this, "selectAnimation"};
  Link<Node> newObj{this, "newObj"};
  Link<Node> goodObj{this, "goodObj"};      // the recommended one
  Link<Node> channelInfoObj{this, "channelInfoObj"};
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Label> nickName{this, "nickName"};
  Link<Node> selectChannelInfoObj{this, "selectChannelInfoObj"};
  Link<ZWTMPro> selectlevelText{this, "selectlevelText"};
  Link<Label> selectnickName{this, "selectnickName"};

  int Channel() const { return info_->channel; }
  void Init(const Ref<ChannelInfo>& info, int) override {
    info_ = info;
    for (auto* title : {selectTitle.get(), noneTitle.get()}) GameTexts::SetServerNameWithLimit(*title, *info);
    // The mark is kept apart from the channel's data, so filling the item again doesn't lose it.
    selectObj->SetActive(select_);
    if (newObj) newObj->SetActive(info->newChannel);
    if (goodObj) goodObj->SetActive(info->recomChannel);
    auto account = Channels::AccountOn(info->channel);
    Channels::ShowAccount(account, channelInfoObj.get(), levelText.get(), nickName.get());
    Channels::ShowAccount(account, selectChannelInfoObj.get(), selectlevelText.get(), selectnickName.get());
  }
  void Select(bool select) {
    bool before = std::exchange(select_, select);
    selectObj->SetActive(select);
    // Plays only on the change from unselected to selected. Select runs over all items at each
    // choice, and the one already chosen would otherwise start its animation again.
    if (select && !before && selectAnimation) selectAnimation->StartPlay();
  }

 private:
  bool select_ = false;
  Ref<ChannelInfo> info_;
};

class SelectServerScrollView final : public BaseScrollView<SelectServerScrollViewItem, Ref<ChannelInfo>> {
  void InitFirstItem(SelectServerScrollViewItem& item) override {
    // The item is passed on rather than its channel, so the popup reads the channel it holds at
    // the moment of the click.
    item.node().Get<Button>()->clicked.Subscribe(&item, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// A player without a channel has to confirm one: there is no other way out.
class SelectServerPopup : public PopupBase {
 public:
  Link<Button> OkBtn{this, "OkBtn"};
  Link<Button> CancelBtn{this, "CancelBtn"};
  Link<ZWTMPro> textTitle{this, "textTitle"};
  Link<ZWTMPro> textOkBtn{this, "textOkBtn"};
  Link<ZWTMPro> textCancelBtn{this, "textCancelBtn"};

  void InitPopupbox(Ref<PopupArg> arg) override { arg_ = dynamic_cast<PBSelectServer*>(arg.get()); }
  // Both buttons leave through here. OkBtn sets clickYes_ beforehand; without it the popup closes
  // only if a channel was saved earlier.
  void PressBackButton() override { if (clickYes_ || HasSaved()) Close(); }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The choice is handed over once, on closing, and only after OkBtn. Whatever was tapped before
    // a cancel is dropped, and the saved channel stays.
    if (clickYes_ && selected_ >= 0 && arg_->subjectYes) arg_->subjectYes(selected_);
  }

 protected:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] {
      clickYes_ = true;
      PressBackButton();
    });
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    textTitle->SetStringID(arg_->strName);
    textOkBtn->SetStringID(arg_->strYesBtn);
    textCancelBtn->SetStringID(arg_->strNoBtn);
    // The lists have to be filled before Select, which marks items only in the lists that Fill has
    // registered.
    FillLists();
    Select(arg_->selectServer);
  }
  virtual void FillLists() = 0;
  void Fill(SelectServerScrollView& list, const List<Ref<ChannelInfo>>& channels) {
    // Meant to be called once for each list, since every call adds a subscription and another
    // entry in lists_.
    list.OnItemClick.Subscribe(this, [this](auto* item) { Select(item->Channel()); });
    list.SetItemList(channels);
    lists_.push_back(&list);
  }

 private:
  static bool HasSaved() { return Channels::InputServerGroup() != -1; }
  void Select(int channel) {
    selected_ = channel;
    // Runs through every list, so that a choice in one group takes the mark from the item in
    // another.
    for (auto* list : lists_) for (auto& item : list->GetItem()) item->Select(item->Channel() == channel);
    // Cancel depends on the saved channel and not on the one just tapped. A selection below 0
    // hides OkBtn until a channel is picked.
    CancelBtn->node().SetActive(HasSaved());
    OkBtn->node().SetActive(channel >= 0);
  }

  Ref<PBSelectServer> arg_;
  std::vector<SelectServerScrollView*> lists_;
  int selected_ = -1;
  bool clickYes_ = false;
};

class PopupSelectServer final : public SelectServerPopup {
 public:
  Link<SelectServerScrollView> scrollview{this, "scrollview"};

 private:
  void FillLists() override { Fill(*scrollview, Managers::ServiceInfo().ServiceChannels()); }
};

// Shows up to three groups side by side. The base class treats their lists as one choice, so a
// single channel is selected over all of them.
class PopupSelectServerGroup final : public SelectServerPopup {
 public:
  Link<SelectServerScrollView> scrollview1{this, "scrollview1"};
  Link<SelectServerScrollView> scrollview2{this, "scrollview2"};
  Link<SelectServerScrollView> scrollview3{this, "scrollview3"};

 private:
  void FillLists() override {
    std::vector<std::pair<int, List<Ref<ChannelInfo>>>> groups;  // in the order in which they first appear
    for (auto& channel : Managers::ServiceInfo().ServiceChannels()) {
      auto group =
          std::find_if(groups.begin(), groups.end(), [&](auto& one) { return one.first == channel->channelGroup; });
      // Inserting at the end appends the group and returns its new place, which stays right even
      // when the vector had to grow. Channels of the groups 2, 1, 2 give two entries: group 2 with
      // the first and third channel, then group 1 with the second.
      if (group == groups.end()) group = groups.insert(group, {channel->channelGroup, {}});
      group->second.push_back(channel);
    }
    // Makes exactly three, so the index below is valid for each list. A single group is followed
    // by two empty ones, whose lists are hidden; of five groups the last two are left out.
    groups.resize(3);
    for (std::size_t i = 0; auto* list : {scrollview1.get(), scrollview2.get(), scrollview3.get()}) {
      list->node().SetActive(!groups[i].second.empty());
      Fill(*list, groups[i++].second);
    }
  }
};

const Registered<SelectServerScrollViewItem> item("SelectServerScrollViewItem");
const Registered<SelectServerScrollView> list("SelectServerScrollView");
static const RegisteredPopup<PopupSelectServer> popup(
    "PopupSelectServer", {.example = Examples::Of<PBSelectServer>([](auto&) {})});
static const RegisteredPopup<PopupSelectServerGroup> groupPopup(
    "PopupSelectServerGroup", {.example = Examples::Of<PBSelectServer>([](auto&) {})});

}  // namespace
