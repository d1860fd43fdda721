// The news: large banners that take turns, and a list of small ones. Each leads to a place of the game or to a web
// page.
#include "core/open_address.hpp"
#include "engine/http.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/events/popup_events.hpp"
#include "state/missions/mission_progress.hpp"
#include "ui/lists/carousel.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;

namespace {

// Shows the enabled banners in two lists, big ones in a carousel and small ones in a plain scroll
// view, both built from the same item class. The window asks for the banners once in Start and
// splits them by ImageType. Each item then loads its own picture over HTTP and keeps its banner in
// info_, which a press reads to choose between a place in the game and a web page.
class EventBannerScrollViewItem final : public BaseScrollViewItem<Ref<PopupBanner>> {
 public:
  Link<Image> image{this, "image"};
  Link<ZWTMPro> titleText{this, "titleText", Optional};      // the place it leads to
  Link<Button> moveBtn{this, "moveBtn"};

  void Init(const Ref<PopupBanner>& banner, int) override {
    info_ = banner;
    // Hidden until its own picture has arrived, so that an item that is used again doesn't show
    // the picture of the banner before.
    image->node().SetActive(false);
    constexpr int Places = 946000;                           // what each is called in the news
    // The text's id is this base plus the shortcut's value: a value of 12 reads string 946012.
    if (titleText && banner->shortcutsType == ShortcutsType::Scene)
      titleText->SetStringID(Places + int(banner->shortcutsValue));
    if (!banner->downloadURL.empty()) Run(ShowPicture(banner));
  }

 private:
  void Start() override { moveBtn->clicked.SubscribeFirst(3, this, [this] { Follow(); }); }
  Task<> ShowPicture(Ref<PopupBanner> banner) {
    constexpr double Patience = 20;
    engine::HttpRequest request({.url = banner->downloadURL, .timeout = Patience});
    co_await request.Finished();
    // The item may have been given another banner during the wait; a late picture must not land on
    // it.
    if (info_ != banner) co_return;
    auto picture = request.Ok() ? engine::Picture::Decode(request.Text()) : nullptr;
    // A failed request and bytes that don't decode end alike: the image stays hidden, but the
    // button still works.
    if (!picture) co_return LogWarning("the picture of banner {} can't be had", banner->uidBanner);
    image->sprite = engine::SpriteOf(picture);
    image->node().SetActive(true);
  }
  void Follow() {
    // Whatever isn't a Scene is taken for a web address, and the window stays open behind it.
    if (info_->shortcutsType != ShortcutsType::Scene) {
      if (!OpenAddress(info_->landingURL)) LogError("banner {} leads nowhere", info_->uidBanner);
      return;
    }
    LeadToMission(info_->shortcutsValue);
    node().GetInParents<PopupBase>()->PressBackButton();
  }
  Ref<PopupBanner> info_;
};
class EventBigBanners final : public Carousel<EventBannerScrollViewItem, Ref<PopupBanner>> {};
class EventBannerScrollView final : public BaseScrollView<EventBannerScrollViewItem, Ref<PopupBanner>> {};

class PopupEventBanner final : public PopupOf<PBEventBanner> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, homeBtn{this, "homeBtn", Optional};  // back to the first of both
  Link<EventBigBanners> bigBanners{this, "bigBanners"};
  Link<EventBannerScrollView> smallBannerScrollView{this, "smallBannerScrollView"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    if (homeBtn)
      homeBtn->clicked.SubscribeFirst(1, this, [this] {
        bigBanners->Snapper().LerpToPage(0);
        smallBannerScrollView->node().Get<ScrollView>()->SetVerticalPosition(1);
      });
    // One list feeds both views; a banner with any other ImageType would appear in neither.
    auto banners = ZKUserInfo::GetAllPopupBannerEnableList();
    bigBanners->Fill(FindAll(banners, &PopupBanner::ImageType, BannerType::BigBanner));
    smallBannerScrollView->SetItemList(FindAll(banners, &PopupBanner::ImageType, BannerType::SmallBanner));
  }
  void OnClosePopup() override {
    PopupOf::OnClosePopup();
    // The opener's callback is optional, and runs after the base class has done its own closing.
    if (arg->OnClose) arg->OnClose();
  }
};

const Registered<EventBannerScrollViewItem> item("EventBannerScrollViewItem");
const Registered<EventBigBanners> bigBanners("EventBigBanners");
const Registered<EventBannerScrollView> list("EventBannerScrollView");
const RegisteredPopup<PopupEventBanner> popup("PopupEventBanner", {.stopsGame = false});

}  // namespace
