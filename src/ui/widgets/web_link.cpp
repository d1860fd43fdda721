// A button that leads to a web page, which may be another one in each build.
#include "core/device_manager.hpp"
#include "core/open_address.hpp"
#include "engine/ui/controls.hpp"

using Define::BuildPackageType;

struct WebLinkArg {
  BuildPackageType buildPackageType = BuildPackageType::Global;
  std::string webLinkUrl;
  template <class V> void Fields(V& v) { v("buildPackageType", buildPackageType); v("webLinkUrl", webLinkUrl); }
};

class WebLink final : public Component {
 public:
  Setting<std::vector<WebLinkArg>> webLinkList{this, "webLinkList"};
  Setting<std::string> defaulWebLink{this, "defaulWebLink"};  // for builds without an entry
  Setting<std::string> addValue{this, "addValue"};            // goes behind either

  void WebLinkUrlOpen() {
    auto build = Managers::Device().CheckGlobalBuild() ? BuildPackageType::Global : BuildPackageType::Korean;
    auto& links = webLinkList.value;
    auto own = std::ranges::find(links, build, &WebLinkArg::buildPackageType);
    std::string address = own == links.end() ? defaulWebLink.value : own->webLinkUrl;
    if (address.empty()) return Managers::Popup().ShowClientError(Errors::E_Client_WebLinkBadUrl);
    OpenAddress(address + addValue.value);
  }

 private:
  void Start() override {
    if (auto* button = node().Get<Button>())
      button->clicked.Subscribe(this, [this] {
        if (Clock::Game() >= next_) next_ = Clock::Game() + 1, WebLinkUrlOpen();
      });
  }
  double next_ = 0;                                           // a double click opens one page
};

static const Registered<WebLink> registered("WebLink");
