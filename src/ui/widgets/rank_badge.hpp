#pragma once
// A place in a ranking: the first three have an icon and a colour of their own.
#include "ui/text/zw_tmpro.hpp"

class RankBadge final : public Component {
 public:
  Link<Image> rankImage{this, "rankImage"};
  Link<ZWTMPro> rankText{this, "rankText"};
  Links<Node> rankingEffectObjects{this, "rankingEffectObjects", Optional};  // one for each of the first places
  Setting<Define::EFONT_TYPE> highFont{this, "highFont", Define::EFONT_TYPE::En_Line_White};

  void SetRank(int rank, bool crowned = false);  // who has won a season has other icons
};
