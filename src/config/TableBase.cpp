/*
 * Loads a table's file and reads its rows through protobuf reflection, so nothing here needs the
 * record's class. Fetch asks the source for the bytes and checks them, Decode parses them and
 * hands the message to Take, which the typed table overrides to fill its list and dictionary.
 * FindKey must choose the key column before ReadKey is called for the rows.
 */
#include "config/TableBase.h"

#include <google/protobuf/arena.h>
#include <google/protobuf/descriptor.h>

#include "config/TableDataMgr.h"

namespace KorvGame {

std::string ITable::FileName() const {
  HOTFIX(this);
  std::string name = TablePath();
  // Changes only A to Z: PveStagePB.data becomes pvestagepb.data.
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return name;
}

// Field 1 of the file must be the list of rows, whose type is the record. The file is kept by
// reference and must outlive the table.
TableCore::TableCore(const Message& file)
    : file_(file), rows_(file.GetDescriptor()->FindFieldByNumber(1)), record_(rows_->message_type()) {}

const std::string& TableCore::RecordName() const {
  return record_->name();
}

void TableCore::Fetch(Delegate<void(bool)> initCallback, bool isPreLoad) {
  const TableSource& source = TableDataMgr::Source;
  const std::string file = FileName();
  // A preload reads the assets folder even in a release.
  const bool updated = source.release && !isPreLoad;
  const std::string address = updated ? Format("file:///{0}data/{1}", source.deviceFolder, file)
                                      : Format("{0}data/{1}", source.assetsFolder, file);
  // With loads_ at 3, a reply that carries 2 is dropped and its initCallback never called.
  source.get(address, {this, [=, this, load = ++loads_](const std::string* body) {
                         if (load != loads_) return;  // an older file must not take the place of a newer one
                         if (!body)
                           Debuger::LogError("{0} TableLoad Error Path={1}", RecordName(), address);
                         else if ((updated && !source.isIntact("data/" + file, *body)) || !Decode(*body))
                           Debuger::LogError("{0} Deserialize Error", RecordName());
                         else
                           return initCallback(true);
                         initCallback(false);
                       }});
}

bool TableCore::Decode(const std::string& body) {
  // All of a file lies in one piece of memory, which is quicker to fill and to give back.
  auto memory = std::make_shared<google::protobuf::Arena>();
  // Points at the message but owns the arena, so a single row that is kept holds the whole file in
  // memory.
  std::shared_ptr<Message> file(memory, file_.New(memory.get()));
  // Accepts a file whose required fields are missing. On failure the table keeps the rows it had,
  // as Take comes later.
  if (!file->ParsePartialFromString(body)) return false;
  Take(file);
  return true;
}

size_t TableCore::CountRows(const Message& file) const {
  return size_t(file.GetReflection()->FieldSize(file, rows_));
}

const google::protobuf::Message& TableCore::GetRow(const Message& file, size_t index) const {
  return file.GetReflection()->GetRepeatedMessage(file, rows_, int(index));
}

bool TableCore::FindKey(const std::string& name, bool isText) {
  key_ = record_->FindFieldByName(name);
  // Reflection aborts on a getter of the wrong type, so the column is checked here once, before
  // any row is read.
  return key_ && !key_->is_repeated() && key_->cpp_type() == (isText ? key_->CPPTYPE_STRING : key_->CPPTYPE_INT32);
}

void TableCore::ReadKey(const Message& row, int32_t& key) const {
  key = row.GetReflection()->GetInt32(row, key_);
}

void TableCore::ReadKey(const Message& row, std::string& key) const {
  key = row.GetReflection()->GetString(row, key_);
}

void TableCore::Report(const FormatArgs& pairs) const {
  if (!Debuger::EnableLog) return;
  std::string text = RecordName();
  // Type, 2, Lv, 5 becomes " Type=2 Lv=5".
  for (size_t i = 0; i + 1 < pairs.size(); i += 2) text += " " + pairs[i].Text() + "=" + pairs[i + 1].Text();
  Debuger::LogWarning(text + " Not Find!");
}

TableCore::Index::Index(TableCore* table, const char* column)
    : column_(table->record_->FindFieldByName(column)), id_(table->record_->FindFieldByName("ID")) {
  table->indexes_.push_back(this);
}

void TableCore::Index::Add(const Message& row) {
  const auto* reflection = row.GetReflection();
  // A number is filed under its digits, 12 as "12".
  ids_.emplace(column_->cpp_type() == column_->CPPTYPE_STRING ? reflection->GetString(row, column_)
                                                              : std::to_string(reflection->GetInt32(row, column_)),
               reflection->GetInt32(row, id_));
}

const int32_t* TableCore::Index::Find(const std::string& name) const {
  auto found = ids_.find(name);
  // Leads into the map, so it holds only until Clear.
  return found == ids_.end() ? nullptr : &found->second;
}

}  // namespace KorvGame
