#pragma once
// Named constants, error codes and the texts of every language.

#include "config/TableBase.h"
#include "config/records/TextRecords.pb.h"

namespace KorvGame::PB::Table {

class ArgsTable : public TableBase<ArgsPB, ArgsData, ArgsTable> {
 public:
  Row GetDataByName(const std::string& name) const {
    HOTFIX(this, name);
    return ByIndex(nameMapping, name, "Name");
  }
  int GetArgs(const std::string& name) const;  // 0 for a constant that is missing or no whole number

 private:
  Index nameMapping{this, "Name"};
};

class ErrorCodeTable : public TableBase<ErrorCodePB, ErrorCodeData, ErrorCodeTable> {
 public:
  // The language key of what the player reads; empty for an unknown code.
  std::string GetContentByID(int id) const {
    HOTFIX(this, id);
    auto row = GetData(id);
    return row ? row->content() : "";
  }
};

class LanguageTable : public TableBase<LanguagePB, LanguageData, LanguageTable, std::string> {
 public:
  // Both tables of texts hold those of this column and the English ones. Another choice reads their files again.
  static void SetLanguage(int column);
  bool Decode(const std::string& body) override;

 protected:
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "Key";
  }
};

// Its texts come before those of the first.
class LanguagetwoTable : public TableBase<LanguagePB, LanguagetwoData, LanguagetwoTable, std::string> {
 public:
  std::string TablePath() const override {
    HOTFIX(this);
    return "LanguagetwoPB.data";
  }
  bool Decode(const std::string& body) override;
  Row GetDataKey(const std::string& key) const {  // a miss is the usual case
    HOTFIX(this, key);
    auto found = DataDict.find(key);
    return found == DataDict.end() ? nullptr : Typed(found->second);
  }

 protected:
  std::string GetKeyName() const override {
    HOTFIX(this);
    return "Key";
  }
};

class LanguageTypeTable : public TableBase<LanguageTypePB, LanguageTypeData, LanguageTypeTable> {};

class DescTable : public TableBase<DescPB, DescData, DescTable> {
 public:
  bool IsShowHelp(const std::string& Key) const {
    HOTFIX(this, Key);
    return descMapping.Has(Key);
  }
  Row GetDataByKey(const std::string& Key) const {
    HOTFIX(this, Key);
    return ByIndex(descMapping, Key, "Key");
  }

 private:
  Index descMapping{this, "Key"};
};

class HelpTable : public TableBase<HelpPB, HelpData, HelpTable> {
 public:
  bool IsExsitByInterfaceName(const std::string& name) const {
    HOTFIX(this, name);
    return indexMapping.Has(name);
  }
  Row GetDataByInterfacename(const std::string& name) const {
    HOTFIX(this, name);
    return ByIndex(indexMapping, name);
  }

 private:
  Index indexMapping{this, "InterfaceName"};
};

class SoundsTable : public TableBase<SoundsPB, SoundsData, SoundsTable> {
 public:
  Row GetDataByResName(const std::string& resName) const {
    HOTFIX(this, resName);
    return First(Is{&SoundsPB::resname, resName, "ResName"});
  }
};

class SpriteNameTable : public TableBase<SpriteNamePB, SpriteNameData, SpriteNameTable> {};
class CurrencyBaseTable : public TableBase<CurrencyBasePB, CurrencyBaseData, CurrencyBaseTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::ArgsTable, PB::Table::ArgsPB, PB::Table::ErrorCodeTable, PB::Table::ErrorCodePB,
    PB::Table::LanguageTable, PB::Table::LanguagePB, PB::Table::LanguagetwoTable, PB::Table::LanguageTypeTable,
    PB::Table::LanguageTypePB, PB::Table::DescTable, PB::Table::DescPB, PB::Table::HelpTable, PB::Table::HelpPB,
    PB::Table::SoundsTable, PB::Table::SoundsPB, PB::Table::SpriteNameTable, PB::Table::SpriteNamePB,
    PB::Table::CurrencyBaseTable, PB::Table::CurrencyBasePB;
}  // namespace KorvGame
