#include "config/TableBase.h"

#include <google/protobuf/arena.h>
#include <google/protobuf/descriptor.h>

#include "config/TableDataMgr.h"

namespace KorvGame {

std::string ITable::FileName() const {
  HOTFIX(this);
  std::string name = TablePath();
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return name;
}

TableCore::TableCore(const Message& file, bool hasTextKey)
    : file_(file),
      rows_(file.GetDescriptor()->FindFieldByNumber(1)),
      record_(rows_->message_type()),
      hasTextKey_(hasTextKey) {
  HOTFIX_CONSTRUCTED(this);
}

std::string TableCore::TablePath() const {
  HOTFIX(this);
  return record_->name() + ".data";
}

std::string TableCore::GetKeyName() const {
  HOTFIX(this);
  return "ID";
}

int TableCore::GetCount() const {
  HOTFIX(this);
  return count_;
}

// ---- loading ----

void TableCore::InitTable(Delegate<void(bool)> initCallback, bool isPreLoad) {
  HOTFIX(this, initCallback, isPreLoad);
  Destroy();
  const TableSource& source = TableDataMgr::Source;
  const std::string file = FileName();
  const bool updated = source.release && !isPreLoad;
  const std::string address = updated ? Format("file:///{0}data/{1}", source.deviceFolder, file)
                                      : Format("{0}data/{1}", source.assetsFolder, file);
  source.get(address, {this, [=, this](const std::string* body) {
                         if (!body)
                           Debuger::LogError("{0} TableLoad Error Path={1}", record_->name(), address);
                         else if ((updated && !source.isIntact("data/" + file, *body)) || !Decode(*body))
                           Debuger::LogError("{0} Deserialize Error", record_->name());
                         else
                           return initCallback(true);
                         initCallback(false);
                       }});
}

bool TableCore::Decode(const std::string& body) {
  HOTFIX(this, body);
  // All of a file lies in one piece of memory, which is quicker to fill and to give back.
  auto memory = std::make_shared<google::protobuf::Arena>();
  std::shared_ptr<Message> file(memory, file_.New(memory.get()));
  if (!file->ParsePartialFromString(body)) return false;
  LoadTable(file);
  return true;
}

void TableCore::LoadTable(const std::shared_ptr<Message>& tableData) {
  HOTFIX(this, tableData);
  const auto* reflection = tableData->GetReflection();
  std::vector<AnyRow> list(reflection->FieldSize(*tableData, rows_));
  for (size_t i = 0; i < list.size(); ++i)
    list[i] = AnyRow(tableData, &reflection->GetRepeatedMessage(*tableData, rows_, int(i)));
  Init(std::move(list));
}

void TableCore::Init(std::vector<AnyRow> list) {
  HOTFIX(this, list);
  Destroy();
  count_ = int(list.size());
  key_ = record_->FindFieldByName(GetKeyName());
  if (key_ && key_->cpp_type() != (hasTextKey_ ? key_->CPPTYPE_STRING : key_->CPPTYPE_INT32)) key_ = nullptr;
  if (!key_) Debuger::LogError("{0} Is Not Find {1} Property", record_->name(), GetKeyName());
  hasTextKey_ ? texts_.reserve(list.size()) : numbers_.reserve(list.size());
  for (size_t i = 0; key_ && i < list.size(); ++i) {
    AddData(list[i]);
    SetMapping(list[i]);
  }
  SetList(std::move(list));
}

void TableCore::AddData(const AnyRow& value) {
  HOTFIX(this, value);
  const auto* reflection = value->GetReflection();
  FormatArg repeated;
  if (hasTextKey_) {
    const std::string id = reflection->GetString(*value, key_);
    if (texts_.emplace(id, value).second) return;
    repeated = id;
  } else {
    const int32_t id = reflection->GetInt32(*value, key_);
    if (numbers_.emplace(id, value).second) return;
    repeated = id;
  }
  Debuger::LogError("{0} Already Exists {1} = {2}", record_->name(), GetKeyName(), repeated);
}

void TableCore::SetMapping(const AnyRow& data) {
  HOTFIX(this, data);
  for (Index* index : indexes_) index->Add(*data);
}

void TableCore::Destroy() {
  HOTFIX(this);
  SetList({});
  numbers_.clear();
  texts_.clear();
  for (Index* index : indexes_) index->Clear();
  count_ = 0;
}

// ---- lookups ----

TableCore::AnyRow TableCore::Find(int32_t key, bool report) const {
  if (auto found = numbers_.find(key); found != numbers_.end()) return found->second;
  if (report) Error({GetKeyName(), key});
  return nullptr;
}

TableCore::AnyRow TableCore::Find(const std::string& key, bool report) const {
  if (auto found = texts_.find(key); found != texts_.end()) return found->second;
  if (report) Error({GetKeyName(), key});
  return nullptr;
}

void TableCore::Report(std::span<const FormatArg> pairs) const {
  if (!Debuger::EnableLog) return;
  std::string text = record_->name();
  for (size_t i = 0; i + 1 < pairs.size(); i += 2) text += " " + pairs[i].Text() + "=" + pairs[i + 1].Text();
  Debuger::LogWarning(text + " Not Find!");
}

TableCore::Index::Index(TableCore* table, const char* column)
    : column_(table->record_->FindFieldByName(column)), id_(table->record_->FindFieldByName("ID")) {
  table->indexes_.push_back(this);
}

void TableCore::Index::Add(const Message& row) {
  const auto* reflection = row.GetReflection();
  ids_.emplace(column_->cpp_type() == column_->CPPTYPE_STRING ? reflection->GetString(row, column_)
                                                              : std::to_string(reflection->GetInt32(row, column_)),
               reflection->GetInt32(row, id_));
}

const int32_t* TableCore::Index::Find(const std::string& name) const {
  auto found = ids_.find(name);
  return found == ids_.end() ? nullptr : &found->second;
}

}  // namespace KorvGame
