#pragma once
// Names and portraits of new lords, forbidden words, settings, customer service and the opening film.

#include "config/TableBase.h"
#include "config/records/PlayerRecords.pb.h"

namespace KorvGame::PB::Table {

class FilterTable : public TableBase<FilterPB, FilterData, FilterTable> {};

class FirstNameTable : public TableBase<FirstNamePB, FirstNameData, FirstNameTable> {
 public:
  std::string Rand() const;  // a language key; empty when there are no names
};

class LastNameTable : public TableBase<LastNamePB, LastNameData, LastNameTable> {
 public:
  std::string RandLimit(int Limit) const;  // one whose text has at most so many letters (UTF-16 units)
};

class PlayerImageTable : public TableBase<PlayerImagePB, PlayerImageData, PlayerImageTable> {
 public:
  Row GetDataByImageName(const std::string& name) const {
    HOTFIX(this, name);
    return First(Is{&PlayerImagePB::icon, name, "IconName"});
  }
};

class NotificationTypeTable : public TableBase<NotificationTypePB, NotificationTypeData, NotificationTypeTable> {};

class OptionSetTable : public TableBase<OptionSetPB, OptionSetData, OptionSetTable> {};

class AIHelpLinkTable : public TableBase<AIHelpLinkPB, AIHelpLinkData, AIHelpLinkTable> {
 public:
  bool IsShowAIHelp(const std::string& PrefabPath) const {
    HOTFIX(this, PrefabPath);
    return indexMapping.Has(PrefabPath);
  }
  Row GetDataByPath(const std::string& PrefabPath) const {
    HOTFIX(this, PrefabPath);
    return ByIndex(indexMapping, PrefabPath, "PrefabPath");
  }
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&AIHelpLinkPB::id, ID, "AIHelpLinkPB ID"});
  }

 protected:
  void SetMapping(const Row& data) override;  // not every link belongs to a window

 private:
  Index indexMapping{this, "PrefabPath"};
};

class AIHelpLanguageTable : public TableBase<AIHelpLanguagePB, AIHelpLanguageData, AIHelpLanguageTable> {
 public:
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&AIHelpLanguagePB::id, ID, "AIHelpLanguagePB ID"});
  }
};

// Never registered, so always empty.
class AIHelpSettingTable : public TableBase<AIHelpSettingPB, AIHelpSettingData, AIHelpSettingTable> {
 public:
  Row GetDataByID(int ID) const {
    HOTFIX(this, ID);
    return First(Is{&AIHelpSettingPB::id, ID, "AIHelpSettingPB ID"});
  }
  Row GetDataByName(const std::string& name) const;  // white space around either name doesn't count
};

class VideoTimeLineTable : public TableBase<VideoTimeLinePB, VideoTimeLineData, VideoTimeLineTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::FilterTable, PB::Table::FilterPB, PB::Table::FirstNameTable, PB::Table::FirstNamePB,
    PB::Table::LastNameTable, PB::Table::LastNamePB, PB::Table::PlayerImageTable, PB::Table::PlayerImagePB,
    PB::Table::NotificationTypeTable, PB::Table::NotificationTypePB, PB::Table::OptionSetTable, PB::Table::OptionSetPB,
    PB::Table::AIHelpLinkTable, PB::Table::AIHelpLinkPB, PB::Table::AIHelpLanguageTable, PB::Table::AIHelpLanguagePB,
    PB::Table::AIHelpSettingTable, PB::Table::AIHelpSettingPB, PB::Table::VideoTimeLineTable,
    PB::Table::VideoTimeLinePB;
}  // namespace KorvGame
