#pragma once
// The items of a report. Both parts get the same list: one shows the resources in it, the other the rest. Drawing adds
// to what they show; a part with nothing to show hides itself.

#include <google/protobuf/repeated_ptr_field.h>

#include "protocol/Records.pb.h"
#include "ui/CommonHeadBar.h"
#include "ui/UIBase.h"

namespace KorvGame {

using MailItems = google::protobuf::RepeatedPtrField<PB::Proto::ItemsField>;

// A block of a report that grows downwards with the rows that it copies from a node of its own.
class MailPart : public FindNoder {
 public:
  void OnInit() override;
  void SetTitle(const std::string& text);

  static UITransform AddRow(const UITransform& pattern, const UITransform& parent);
  static std::string RowBackground(int position);

 protected:
  void Fit();
};

// An icon and up to three texts.
class MailResDetailItem : public CommonChildBar {
 public:
  static constexpr const char* PrefabPath = "Prefabs/UI/Common/MailSystem/MailResDetailItem";

  using CommonChildBar::Set;
  void Set(int n, const std::string& icon, const std::string& left, const std::string& center,
           const std::string& right);
};

class MailResGainPart : public MailPart {
 public:
  void DrawPart(const MailItems& items);
  static std::vector<PB::Proto::ItemsField> ById(const MailItems& items);
};

class MailPropGainPart : public MailPart {
 public:
  void DrawPart(const MailItems& items, int firstNum = 0);  // so many at its beginning are for a first kill
};

}  // namespace KorvGame
