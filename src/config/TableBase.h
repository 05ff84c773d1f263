#pragma once
// What all configuration tables have in common: they fetch their file, keep its rows in order and find them by key.
//
//   if (auto item = TableDataMgr::GetTable<ItemTable>()->GetData(1100005)) label->SetText(UIUtil::XLAT(item->name()));
//
// A row stays readable for whoever keeps it, also after its table has been loaded anew. Rows are shared and nobody
// changes them, but for the guide (const_pointer_cast). An optional record that a row lacks reads as an empty one, so
// ask has_x(). Main thread only.

#include <google/protobuf/descriptor.h>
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
};

// What needs no knowledge of the record.
class TableCore : public ITable {
 protected:
  explicit TableCore(const google::protobuf::Descriptor* record) : record_(record) {}
  void Fetch(bool isPreLoad, Delegate<void(bool)> initCallback);
  // The column's descriptor, or none with an error when the record has no such column of that type.
  const google::protobuf::FieldDescriptor* KeyColumn(const std::string& name, bool isText) const;
  void WarnOfMiss(std::span<const FormatArg> pairs) const;

  const google::protobuf::Descriptor* record_;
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
  using Record = TablePB;
  using Row = std::shared_ptr<const TablePB>;
  using Rows = std::vector<Row>;

  TableBase() : TableCore(TablePB::descriptor()) {}

  std::string TablePath() const override {
    HOTFIX(this);
    return record_->name() + ".data";
  }

  void InitTable(Delegate<void(bool)> initCallback, bool isPreLoad) override {
    HOTFIX(this, initCallback, isPreLoad);
    Destroy();
    Fetch(isPreLoad, std::move(initCallback));
  }

  bool Decode(const std::string& body) override {
    HOTFIX(this, body);
    auto file = std::make_shared<TableData>();
    if (!file->ParsePartialFromString(body)) return false;
    LoadTable(file);
    return true;
  }

  // Tables that draw something from all their rows do it here.
  virtual void LoadTable(const std::shared_ptr<TableData>& tableData) {
    HOTFIX(this, tableData);
    const auto* reflection = tableData->GetReflection();
    const auto* rows = TableData::descriptor()->FindFieldByNumber(1);
    Rows list(reflection->FieldSize(*tableData, rows));
    for (size_t i = 0; i < list.size(); ++i)
      list[i] = Row(tableData, static_cast<const TablePB*>(&reflection->GetRepeatedMessage(*tableData, rows, int(i))));
    Init(std::move(list));
  }

  // Takes the rows of one file. The first row of a key keeps it; later ones are found only in the list.
  void Init(Rows list) {
    HOTFIX(this, list);
    Destroy();
    DataList = std::move(list);
    const auto* column = KeyColumn(GetKeyName(), std::is_same_v<Key, std::string>);
    if (!column) return;
    DataDict.reserve(DataList.size());
    const auto* reflection = TablePB::default_instance().GetReflection();
    for (const Row& row : DataList) {
      if constexpr (std::is_same_v<Key, std::string>)
        AddData(reflection->GetString(*row, column), row);
      else
        AddData(reflection->GetInt32(*row, column), row);
      SetMapping(row);
    }
  }

  Row GetData(const Key& id) const {
    HOTFIX(this, id);
    if (auto found = DataDict.find(id); found != DataDict.end()) return found->second;
    Error(GetKeyName(), id);
    return nullptr;
  }
  Row GetDataById(const Key& id) const {  // what half of the readers call it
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

  // Empties the table, with what it drew from its rows. Every load begins with it.
  virtual void Destroy() {
    HOTFIX(this);
    DataList.clear();
    DataDict.clear();
    for (Mapping* mapping : mappings_) mapping->Clear();
  }

 protected:
  virtual std::string GetKeyName() const {
    HOTFIX(this);
    return "ID";
  }

  // Called with every row, right after its key has been seen.
  virtual void SetMapping(const Row& data) {
    HOTFIX(this, data);
    for (Mapping* mapping : mappings_) mapping->Add(*data);
  }

  // Names and values in turn; reports what was not found.
  template <class... A>
  void Error(const A&... arg) const {
    HOTFIX(this, arg...);
    WarnOfMiss(std::vector<FormatArg>{FormatArg(arg)...});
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

  struct Mapping {
    virtual ~Mapping() = default;
    virtual void Add(const Record& row) = 0;
    virtual void Clear() = 0;
  };
  // Leads from another column to the key: Index<&ArgsPB::name> nameMapping{this}. The first row of a name keeps it.
  template <auto column>
  class Index : public Mapping {
   public:
    using Name = std::remove_cvref_t<std::invoke_result_t<decltype(column), const Record&>>;
    explicit Index(TableBase* table) { table->mappings_.push_back(this); }
    void Add(const Record& row) override { ids_.emplace((row.*column)(), row.id()); }
    void Clear() override { ids_.clear(); }
    bool Has(const Name& name) const { return ids_.count(name) != 0; }
    // The key, or none.
    const int32_t* Find(const Name& name) const {
      auto found = ids_.find(name);
      return found == ids_.end() ? nullptr : &found->second;
    }

   private:
    std::unordered_map<Name, int32_t> ids_;
  };
  // The row that an index leads to; with a label a miss is reported.
  template <auto column>
  Row ByIndex(const Index<column>& index, const typename Index<column>::Name& name, const char* label = nullptr) const {
    if (auto* id = index.Find(name)) return GetData(*id);
    if (label) Error(label, name);
    return nullptr;
  }

  Rows DataList;
  std::unordered_map<Key, Row> DataDict;

 private:
  void AddData(const Key& id, const Row& value) {
    HOTFIX(this, id, value);
    if (!DataDict.emplace(id, value).second)
      Debuger::LogError("{0} Already Exists {1} = {2}", record_->name(), GetKeyName(), id);
  }
  template <class... Condition>
  void Missed(const Condition&... is) const {
    if (!(is.name && ...)) return;
    std::vector<FormatArg> pairs;
    ((pairs.emplace_back(is.name), pairs.emplace_back(is.value)), ...);
    WarnOfMiss(pairs);
  }
  std::vector<Mapping*> mappings_;
};

}  // namespace KorvGame
