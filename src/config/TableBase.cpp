#include "config/TableBase.h"

#include "config/TableDataMgr.h"

namespace KorvGame {

std::string ITable::FileName() const {
  HOTFIX(this);
  std::string name = TablePath();
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return name;
}

void TableCore::Fetch(bool isPreLoad, Delegate<void(bool)> initCallback) {
  HOTFIX(this, isPreLoad, initCallback);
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

const google::protobuf::FieldDescriptor* TableCore::KeyColumn(const std::string& name, bool isText) const {
  HOTFIX(this, name, isText);
  using google::protobuf::FieldDescriptor;
  const auto* column = record_->FindFieldByName(name);
  if (column && column->cpp_type() == (isText ? FieldDescriptor::CPPTYPE_STRING : FieldDescriptor::CPPTYPE_INT32))
    return column;
  Debuger::LogError("{0} Is Not Find {1} Property", record_->name(), name);
  return nullptr;
}

void TableCore::WarnOfMiss(std::span<const FormatArg> pairs) const {
  HOTFIX(this, pairs);
  std::string text = record_->name();
  for (size_t i = 0; i + 1 < pairs.size(); i += 2) text += " " + pairs[i].Text() + "=" + pairs[i + 1].Text();
  Debuger::LogWarning(text + " Not Find!");
}

}  // namespace KorvGame
