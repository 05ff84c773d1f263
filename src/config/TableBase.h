#pragma once
// What all configuration tables have in common: they fetch their file, keep its rows in order and find them by key.
//
//   if (auto item = TableDataMgr::GetTable<ItemTable>()->GetData(1100005)) label->SetText(UIUtil::XLAT(item->name()));
//
// A row stays readable for whoever keeps it, also after its table has been loaded anew. Rows are shared and nobody
// changes them, but for the guide (const_pointer_cast). An optional record that a row lacks reads as an empty one, so
// ask has_x(). Main thread only.

#include <google/protobuf/message.h>

#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Delegate.h"
#include "util/Debuger.h"
#include "util/Hotfix.h"

namespace KorvGame {

// What the registry knows of a table.
class ITable : public Bindable {
 public:
  virtual std::string TablePath() const = 0;
  std::string FileName() const;  // the same in small letters, as the file lies in its folder
  // Empties the table and fetches its file; answers once, in a later frame.
  virtual void InitTable(Delegate<void(bool)> initCallback, bool isPreLoad) = 0;
  // Fills the table from a file's bytes at once; false when they are damaged.
  virtual bool Decode(const std::string& body) = 0;
  virtual const google::protobuf::Message& FileRecord() const = 0;  // an empty one of what the file holds
};

// Everything that needs no knowledge of the record.
class TableCore : public ITable {
 public:
  using Message = google::protobuf::Message;
  using AnyRow = std::shared_ptr<const Message>;

  std::string TablePath() const override;
  void InitTable(Delegate<void(bool)> initCallback, bool isPreLoad) override;
  bool Decode(const std::string& body) override;
  // Tables that draw something from all their rows do it here.
  virtual void LoadTable(const std::shared_ptr<Message>& tableData);
  // Takes the rows of one file. The first row of a key keeps it; later ones are found only in the list.
  void Init(std::vector<AnyRow> list);
  const Message& FileRecord() const override { return file_; }
  int GetCount() const;
  // Empties the table, with what it drew from its rows. Every load begins with it.
  virtual void Destroy();

 protected:
  TableCore(const Message& file, bool hasTextKey);
  virtual std::string GetKeyName() const;  // "ID" unless a table says otherwise
  // Called with every row, right after its key has been seen.
  virtual void SetMapping(const AnyRow& data);
  virtual void SetList(std::vector<AnyRow> list) = 0;

  // By key; a miss is reported unless the caller expects it.
  AnyRow Find(int32_t key, bool report = true) const;
  AnyRow Find(const std::string& key, bool report = true) const;
  // Names and values in turn; reports what was not found.
  void Error(std::initializer_list<FormatArg> arg) const { Report(arg); }
  void Report(std::span<const FormatArg> pairs) const;

  // Leads from another column to the key. The first row of a name keeps it.
  class Index {
   public:
    Index(TableCore* table, const char* column);
    void Add(const Message& row);
    void Clear() { ids_.clear(); }
    bool Has(const std::string& name) const { return ids_.count(name) != 0; }
    const int32_t* Find(const std::string& name) const;  // the key, or none

   private:
    const google::protobuf::FieldDescriptor *column_, *id_;
    std::unordered_map<std::string, int32_t> ids_;
  };

 private:
  void AddData(const AnyRow& value);

  const Message& file_;  // an empty one, to make others from
  const google::protobuf::FieldDescriptor* rows_;
  const google::protobuf::Descriptor* record_;
  const google::protobuf::FieldDescriptor* key_ = nullptr;
  const bool hasTextKey_;
  std::unordered_map<int32_t, AnyRow> numbers_;  // rows by key
  std::unordered_map<std::string, AnyRow> texts_;
  std::vector<Index*> indexes_;
  int count_ = 0;
};

// One condition of a lookup: a column and its value. Where a name stands, a miss is reported with it.
template <class Record, class Column, class Value>
struct Is {
  Column (Record::*column)() const;
  Value value;
  const char* name = nullptr;
  bool operator()(const Record& row) const { return (row.*column)() == value; }
};
template <class Record, class Column, class Value>
Is(Column (Record::*)() const, Value) -> Is<Record, Column, Value>;
template <class Record, class Column, class Value>
Is(Column (Record::*)() const, Value, const char*) -> Is<Record, Column, Value>;

template <class TablePB, class TableData, class Key = int32_t>
class TableBase : public TableCore {
 public:
  using Row = std::shared_ptr<const TablePB>;
  using Rows = std::vector<Row>;

  TableBase() : TableCore(TableData::default_instance(), std::is_same_v<Key, std::string>) {}

  Row GetData(const Key& id) const {
    HOTFIX(this, id);
    return Typed(Find(id));
  }
  Row GetDataById(const Key& id) const {  // what half of its readers call it
    HOTFIX(this, id);
    return GetData(id);
  }
  // The table's own list in the file's order. Whoever sorts it sorts it for all.
  Rows& GetAllData() {
    HOTFIX(this);
    return DataList;
  }

 protected:
  static Row Typed(AnyRow row) { return std::static_pointer_cast<const TablePB>(std::move(row)); }

  // The first row that fits, or none; all rows that fit, as a new list.
  template <class... Condition>
  Row First(const Condition&... is) const {
    for (const Row& row : DataList)
      if ((is(*row) && ...)) return row;
    Missed(is...);
    return nullptr;
  }
  template <class... Condition>
  Rows All(const Condition&... is) const {
    Rows found;
    for (const Row& row : DataList)
      if ((is(*row) && ...)) found.push_back(row);
    if (found.empty()) Missed(is...);
    return found;
  }
  // The row that an index leads to; with a label a miss is reported.
  Row ByIndex(const Index& index, const std::string& name, const char* label = nullptr) const {
    if (auto* id = index.Find(name)) return GetData(*id);
    if (label) Error({label, name});
    return nullptr;
  }

  Rows DataList;

 private:
  void SetList(std::vector<AnyRow> list) override {
    DataList.clear();
    DataList.reserve(list.size());
    for (AnyRow& row : list) DataList.push_back(Typed(std::move(row)));
  }
  template <class... Condition>
  void Missed(const Condition&... is) const {
    if (!(is.name && ...)) return;
    std::vector<FormatArg> pairs;
    ((pairs.emplace_back(is.name), pairs.emplace_back(is.value)), ...);
    Report(pairs);
  }
};

}  // namespace KorvGame
