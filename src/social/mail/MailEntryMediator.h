#pragma once
// The mails of one category, page by page.

#include "core/OpenRequest.h"
#include "model/social/MailBase.h"
#include "social/SelectListWindow.h"
#include "ui/WindowMediator.h"

namespace KorvGame {

class MailEntryWindow : public SelectListWindow {
 public:
  static constexpr Notice<> fetchNew{"fetchNew"};

  void OnInitEvent() override;
  void Started() override;
  void OnShow() override;
  void SetTitle(int category);
  void RefreshAtBegin();
  void RefreshAtCurPos();
  void ShowRefused();

 private:
  void SelectAll(bool isSelected) override;
  void OnDeleteBtn() override;
  void OnPulled() override;
  bool hasList_ = false;  // before the first page it isn't empty, but unknown
};

// Holds the list as it is shown; the mails in it are the mailbox's own.
class MailEntryMediator : public WindowMediator<MailEntryMediator, MailEntryWindow> {
 public:
  MailEntryMediator();
  void OnPreClose() override;

  LoopDataHolder<MailBase>& Ldh();
  int CurCategory() const;  // -1 while no list is open
  void RefreshAtBegin();
  void RefreshAtCurPos();

  void OnItemClick(int index);
  void OnMultiCollect();
  void OnMultiDelete();
  void DeleteMailById(int mailId);
  void DeleteMailByIndex(int index);

 private:
  void OpenWindow(int shown);
  void OnReconnected();
  void OnFetchNew();
  void Fetch(int clientCount);
  bool ResetLDH();
  void Delete(const std::vector<int>& ids);

  LoopDataHolder<MailBase> _ldh;
  int category = -1;
  OpenRequest page_;
};

}  // namespace KorvGame
