// What the house can look like. A new look shows when the player comes back in.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "state/house/agit.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

using Skin = Ref<AgitSkinInfoScript>;

// Offers the looks of the house as a list of rows and asks the server for the one the player
// applies. The popup fills the list from the skin table; a click on a row writes its skinIndex
// into selectItem, which moves the mark, and Apply reads the same value back. Nothing here changes
// the house itself: Apply sends a request, or shows a notice when the choice is already in use or
// not owned.
constexpr int SameLook = 63292, NotOwned = 63420;

namespace {

int Current() { return int(ZKUserInfo::my.agitData->agitData->agitSkinType); }
bool Owned(const AgitSkinInfoScript& skin) { return ZKUserInfo::GetResourceValue(skin.skinItemType) > 0; }

}  // namespace

class AgitSkinScrollViewItem final : public BaseScrollViewItem<Skin> {
 public:
  Link<Image> image{this, "image"};
  Link<ZWTMPro> nameText{this, "nameText"};
  Link<Node> currentObj{this, "currentObj"}, lockObj{this, "lockObj"}, selectObj{this, "selectObj"};
  Skin skinInfo;
  Event<> clicked;

  void Init(const Skin& info, int) override {
    skinInfo = info;
    nameText->SetStringID(info->skinNameID);
    Run(Icons::Show(image.get(), Icons::Named("ui/scene/agit", "agit_skinicon_{}_2", info->skinIndex)));
    // A null material takes the gray away again, which matters when the same row is given another
    // skin.
    image->material = Owned(*info) ? nullptr : Material::Gray();
    lockObj->SetActive(!Owned(*info));
    currentObj->SetActive(info->skinIndex == Current());
  }

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] { clicked.Fire(); });
  }
};

class AgitSkinScrollView final : public BaseScrollView<AgitSkinScrollViewItem, Skin> {
 public:
  Value<int> selectItem = 0;  // the index of the skin that is marked

 private:
  void Start() override {
    selectItem.Watch(this, [this](int skin) {
      for (auto& item : GetItem()) item->selectObj->SetActive(item->skinInfo->skinIndex == skin);
    });
  }
  void InitItem(AgitSkinScrollViewItem& item, const Skin& info, int index) override {
    item.Init(info, index);
    // The mark comes from selectItem whenever a row is filled, so a row that takes another skin
    // doesn't keep the old mark.
    item.selectObj->SetActive(info->skinIndex == selectItem);
  }
  void InitFirstItem(AgitSkinScrollViewItem& item) override {
    // The handler reads skinInfo at the moment of the click, so it picks whatever skin the row
    // holds by then.
    item.clicked.Subscribe(this, [this, &item] {
      selectItem.Set(item.skinInfo->skinIndex);
      OnItemClick.Fire(&item);
    });
  }
};

class PopupAgitSkinSelect final : public PopupBase {
 public:
  Link<AgitSkinScrollView> scrollView{this, "scrollView"};
  Link<Button> closeBtn{this, "closeBtn"}, ApplyBtn{this, "ApplyBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    ApplyBtn->clicked.SubscribeFirst(2, this, [this] { Apply(); });
    // Set ahead of the list, because InitItem compares each row with selectItem; otherwise the
    // rows would be marked by the initial 0.
    scrollView->selectItem.SetSilently(Current());
    auto skins = Tables().AgitSkinInfo.All([](auto& skin) { return skin.skinHide != 1; });
    scrollView->SetItemList(SortedByKey(skins, [](auto& skin) { return skin.skinIndex; }));
  }
  void Apply() {
    auto skin = Tables().AgitSkinInfo.Find(&AgitSkinInfoScript::skinIndex, scrollView->selectItem.Get());
    if (!skin || Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupPush)) return;
    // Tested before ownership, so the look in use gets SameLook even when its item isn't held.
    if (skin->skinIndex == Current()) return ShowPush(SameLook);
    if (!Owned(*skin)) return ShowPush(NotOwned);
    asked_.Send(SelectAgitSkinReq(skin->skinIndex));
  }
  RequestGuard asked_{ApplyBtn};
};

static const Registered<AgitSkinScrollViewItem> item("AgitSkinScrollViewItem");
static const Registered<AgitSkinScrollView> list("AgitSkinScrollView");
static const RegisteredPopup<PopupAgitSkinSelect> registered("PopupAgitSkinSelect");
