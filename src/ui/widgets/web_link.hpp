#pragma once
// A button that leads to a web page, which may be another one in each build.
#include "core/managers.hpp"
#include "engine/fields.hpp"

struct WebLinkArg {
  Define::BuildPackageType buildPackageType = Define::BuildPackageType::Global;
  std::string webLinkUrl;
  template <class V> void Fields(V& v) { v("buildPackageType", buildPackageType); v("webLinkUrl", webLinkUrl); }
};

class WebLink final : public Component {
 public:
  Setting<std::vector<WebLinkArg>> webLinkList{this, "webLinkList"};
  Setting<std::string> defaulWebLink{this, "defaulWebLink"};  // for builds without an entry
  Setting<std::string> addValue{this, "addValue"};            // goes behind either
  void WebLinkUrlOpen();

 private:
  void Start() override;
  double next_ = 0;                                           // a double click opens one page
};
