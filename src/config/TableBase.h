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
  virtual std::string TablePath() const = 0;                            // the file's name
  void SetTablePath(const std::string& value) { HOTFIX(this, value); }  // every table keeps its own file
  // Empties the table and fetches its file. Answers once, in a later frame, unless it is loaded anew before.
  virtual void InitTable(Delegate<void(bool)> initCallback, bool isPreLoad) = 0;
  // Fills the table from a file's bytes at once; false when they are damaged.
  virtual bool Decode(const std::string& body) = 0;
  virtual const google::protobuf::Message& FileRecord() const = 0;  // an empty one of what the file holds
  // Empties the table, with what it drew from its rows. Every load begins with it.
  virtual void Destroy() = 0;
  std::string FileName() const;  // TablePath in small letters, as the file lies in its folder
};

// What can be done without knowing the record. Scripts reach the operations of TableBase instead.
class TableCore : public ITable {
 public:
  using Message = google::protobuf::Message;

  bool Decode(const std::string& body) override;
  const Message& FileRecord() const override { return file_; }

 protected:
  explicit TableCore(const Message& file);
  void Fetch(Delegate<void(bool)> initCallback, bool isPreLoad);
  virtual void Take(const std::shared_ptr<Message>& file) = 0;

  const std::string& RecordName() const;
  size_t CountRows(const Message& file) const;
  const Message& GetRow(const Message& file, size_t index) const;
  void Report(const FormatArgs& pairs) const;
  // The record's column of that name, when it is of the key's type.
  bool FindKey(const std::string& name, bool isText);
  void ReadKey(const Message& row, int32_t& key) const;
  void ReadKey(const Message& row, std::string& key) const;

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

  std::vector<Index*> indexes_;

 private:
  const Message& file_;  // an empty one, to make others from
  const google::protobuf::FieldDescriptor* rows_;
  const google::protobuf::Descriptor* record_;
  const google::protobuf::FieldDescriptor* key_ = nullptr;
  int loads_ = 0;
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

// Self is the table's own class: scripts replace ItemTable's GetData under that name, and for it alone.
template <class TablePB, class TableData, class Self, class Key = int32_t>
class TableBase : public TableCore {
 public:
  using Row = std::shared_ptr<const TablePB>;
  using Rows = std::vector<Row>;
  using File = std::shared_ptr<TableData>;

  TableBase() : TableCore(TableData::default_instance()) { HOTFIX_CONSTRUCTED(this); }

  std::string TablePath() const override {
    HOTFIX(this);
    return RecordName() + ".data";
  }
  void InitTable(Delegate<void(bool)> initCallback, bool isPreLoad) override {
    HOTFIX(this, initCallback, isPreLoad);
    Destroy();
    Fetch(std::move(initCallback), isPreLoad);
  }
  // Tables that draw something from all their rows do it here.
  virtual void LoadTable(const File& tableData) {
    HOTFIX(this, tableData);
    InitFrom(tableData);
  }
  // Takes the rows of one file. The first row of a key keeps it; later ones are found only in the list.
  void Init(Rows list) {
    HOTFIX(this, list);
    Destroy();
    DataList = std::move(list);
    if (DataList.empty()) return;
    if (!FindKey(GetKeyName(), std::is_same_v<Key, std::string>))
      return Debuger::LogError("{0} Is Not Find {1} Property", RecordName(), GetKeyName());
    DataDict.reserve(DataList.size());
    Key id;
    for (const Row& row : DataList) {
      ReadKey(*row, id);
      AddData(id, row);
      SetMapping(row);
    }
  }
  void Destroy() override {
    HOTFIX(this);
    Clear();
  }

  Row GetData(const Key& id) const {
    HOTFIX(this, id);
    if (auto found = DataDict.find(id); found != DataDict.end()) return Typed(found->second);
    Error({GetKeyName(), id});
    return nullptr;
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
  int GetCount() const {
    HOTFIX(this);
    return int(DataList.size());
  }

 protected:
  virtual std::string GetKeyName() const {
    HOTFIX(this);
    return "ID";
  }
  // Called with every row, right after its key has been seen.
  virtual void SetMapping(const Row& data) {
    HOTFIX(this, data);
    for (Index* index : indexes_) index->Add(*data);
  }
  // Names and values in turn; reports what was not found.
  void Error(const FormatArgs& arg) const {
    HOTFIX(this, arg);
    Report(arg);
  }

  // What LoadTable and Destroy do, for tables that do more there.
  void InitFrom(const File& tableData) {
    if (!tableData) return Debuger::LogError("{0} TableInit Error Data Is Null", RecordName());
    Rows list(CountRows(*tableData));
    for (size_t i = 0; i < list.size(); ++i)
      list[i] = Row(tableData, static_cast<const TablePB*>(&GetRow(*tableData, i)));
    Init(std::move(list));
  }
  void Clear() {
    DataList.clear();
    DataDict.clear();
    for (Index* index : indexes_) index->Clear();
  }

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

  static Row Typed(const std::shared_ptr<const Message>& row) { return std::static_pointer_cast<const TablePB>(row); }

  Rows DataList;
  // By key. One kind of dictionary serves all tables; a hundred would take the compiler long.
  std::unordered_map<Key, std::shared_ptr<const Message>> DataDict;

 private:
  void Take(const std::shared_ptr<Message>& file) override { LoadTable(std::static_pointer_cast<TableData>(file)); }
  void AddData(const Key& id, const Row& value) {
    HOTFIX(this, id, value);
    if (!DataDict.emplace(id, value).second)
      Debuger::LogError("{0} Already Exists {1} = {2}", RecordName(), GetKeyName(), id);
  }
  template <class... Condition>
  void Missed(const Condition&... is) const {
    if (!(is.name && ...)) return;
    FormatArgs pairs;
    ((pairs.emplace_back(is.name), pairs.emplace_back(is.value)), ...);
    Error(pairs);
  }
};

}  // namespace KorvGame
