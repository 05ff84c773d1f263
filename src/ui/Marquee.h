#pragma once
// The server's announcements run through a strip above all windows, one after the other. It opens with the first one,
// and closes when the last one has passed or the player has had enough: UIMgr::Marquee.

#include <deque>

#include "ui/MsgBoxBase.h"

namespace KorvGame {

struct MarqueeItem {
  std::string msg;
  int loopNum = 0;  // how many times it passes
  float speed = 0;
};

class Marquee : public MsgBoxBase {
 public:
  static constexpr const char* MarqueeLbl = "MyScrollView/MarqueeLbl";
  static constexpr const char* scrollview = "MyScrollView";
  static constexpr const char* closeBtn = "closeBtn";
  static constexpr const char* strip = "strip";

  void init();
  void AddMessage(const std::string& msg, int loopNum, float speed);
  void CloaeView();
  void Place();

 private:
  Routine Scroll();
  std::deque<MarqueeItem> MarqueeQueue;  // those that wait
  MarqueeItem marchQueue;                // the one that passes
  bool isScrolling = false;
};

}  // namespace KorvGame
