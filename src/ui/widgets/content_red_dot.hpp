#pragma once
// The dot on a button behind which something waits for the player: a mission whose reward he can take, a reward that
// the server has told of, or what a content counts itself, as free tickets. While its lock is seen there is none.
//
//   dot.missionIDs = {1001};
//   dot.SetContent(ContentsType::WorldBoss, ContentsOpenType::WorldBoss);
#include "client.hpp"

struct RedDotContentItme {
  Defines::ContentsType contentType{};
  Defines::ContentsOpenType openType{};                      // has to be open for it to count

  template <class V>
  void Fields(V& v) { v("contentType", contentType), v("openType", openType); }
};

class ContentRedDot final : public Component {
 public:
  Link<Node> redDotObj{this, "redDotObj"};
  Setting<std::vector<RedDotContentItme>> contentList{this, "contentList"};
  Link<Node> lockObj{this, "lockObj", Optional};
  Setting<std::vector<int>> missionIDs{this, "missionIDs"};  // daily ones
  std::function<bool()> otherwise;                           // what else lights it

  void SetContent(Defines::ContentsType content, Defines::ContentsOpenType open);
  void UpdateUI() { redDotObj->SetActive(!(lockObj && lockObj->Active()) && CheckRedDot()); }
  bool CheckRedDot() const;

 private:
  void Start() override;
};
