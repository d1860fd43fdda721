/*
 * Opens a web page at the click of a button, choosing the address by the running build and falling
 * back to the default one.
 */
#include "ui/widgets/web_link.hpp"

#include "core/device_manager.hpp"
#include "core/open_address.hpp"
#include "engine/ui/controls.hpp"

void WebLink::WebLinkUrlOpen() {
  using Define::BuildPackageType;
  auto build = Managers::Device().CheckGlobalBuild() ? BuildPackageType::Global : BuildPackageType::Korean;
  auto& links = webLinkList.value;
  auto own = std::ranges::find(links, build, &WebLinkArg::buildPackageType);
  std::string address = own == links.end() ? defaulWebLink.value : own->webLinkUrl;
  // Tested before addValue is joined on, so a suffix alone is not opened.
  if (address.empty()) return Managers::Popup().ShowClientError(Errors::E_Client_WebLinkBadUrl);
  OpenAddress(address + addValue.value);
}
void WebLink::Start() {
  if (auto* button = node().Get<Button>())
    button->clicked.Subscribe(this, [this] {
      // A click at 10.0 blocks others until 11.0.
      if (Clock::Game() >= next_) next_ = Clock::Game() + 1, WebLinkUrlOpen();
    });
}

static const Registered<WebLink> registered("WebLink");
