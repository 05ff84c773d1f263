#pragma once
// One row of a chat: a player's head and bubble, mirrored for the player's own, or a notice in the middle.

#include "core/Subscriptions.h"
#include "engine/Routine.h"
#include "model/social/ChatVO.h"
#include "model/social/MailNotifyPublic.h"
#include "social/ChatMergeTools.h"
#include "ui/LoopTool.h"
#include "ui/UIUtil.h"

namespace KorvGame {

class ChatItem : public LoopItem, public IPoolRelease {
 public:
  static constexpr int headOffsetX = 61, headOffsetY = 30;

  void OnInit() override;
  void Enabled() override;
  void Disabled() override;
  void InitView(int index) override;  // of the current public channel
  void ReleaseToPool() override;
  virtual void ReDraw();

 protected:
  void initview2();
  void ResetTranslation();
  ChatVOPtr chatData;

 private:
  void InitView(const ChatVO& vo);
  void NoticeDraw(int type, const std::string& text);
  void ShowTime();
  void OnHeadClick();
  void OnDiClick();
  void OnTranslateBtnClick();
  void ShowTranslation(bool on);
  void EnsureTipsShowPos();

  ChatMergeTools merge;
  bool bSelf = false, IsUp = true;
  int itemWidth = 0, timeStamp = 0;
  Vec3 tipsShowPos;    // in the world: where the popup of this message points
  MailBasePtr mailVo;  // a shared report
  std::string ShowingContent;
  RoutineHandle translation_;
  Subscriptions clock_;
};

}  // namespace KorvGame
