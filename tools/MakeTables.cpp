// Makes the game's table files from what people write: MakeTables OUT FOLDER...
//
// ItemPB.txt holds the rows of itempb.data in protobuf's text form, each in a line "row { ... }". A table may have
// several files, also in several folders: ItemPB.equip.txt adds to ItemPB.txt. A line "#all Sort:0 StoreNum:0" gives
// the rest of the file's rows what they don't say themselves. Texts.txt, Texts.city.txt and so on hold one "Key = Text"
// a line for languagepb.data, Translation.German.txt the German of some of them, by the column's name; a text that
// lacks a language has the English one there. What is missing or misspelt stops the build.

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <set>

#include "config/records/TablePB.pb.h"

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::TextFormat;
using KorvGame::PB::Table::LanguagePB;

namespace {

[[noreturn]] void Fail(const std::string& file, const std::string& what) {
  std::cerr << file << ": " << what << std::endl;
  std::exit(1);
}

struct Complaints : google::protobuf::io::ErrorCollector {
  std::string file;
  int firstLine = 0;
  void AddError(int line, int column, const std::string& what) override {
    Fail(file + ":" + std::to_string(firstLine + line + 1), what);
  }
};

void Parse(const std::string& file, int firstLine, const std::string& text, Message& into) {
  Complaints complaints;
  complaints.file = file;
  complaints.firstLine = firstLine;
  TextFormat::Parser parser;
  parser.RecordErrorsTo(&complaints);
  parser.AllowPartialMessage(true);
  parser.MergeFromString(text, &into);
}

// Fields that a row doesn't have itself are taken from the other.
void FillFrom(const Message& defaults, Message& row) {
  std::vector<const FieldDescriptor*> fields;
  defaults.GetReflection()->ListFields(defaults, &fields);
  std::unique_ptr<Message> whole(defaults.New());
  whole->CopyFrom(defaults);
  for (auto* field : fields)
    if (field->is_repeated() ? row.GetReflection()->FieldSize(row, field) : row.GetReflection()->HasField(row, field))
      whole->GetReflection()->ClearField(whole.get(), field);
  whole->MergeFrom(row);
  row.CopyFrom(*whole);
}

struct Table {
  std::unique_ptr<Message> rows;
  const FieldDescriptor* field;
};
std::map<std::string, Table> tables;  // by the name of their file

Table& TableOf(const std::string& name) {
  Table& table = tables[name];
  if (!table.rows) {
    std::string record = name;  // ItemPB is kept in ItemData, ActivityDataPB in ActivityData
    if (record.ends_with("PB")) record.resize(record.size() - 2);
    if (!record.ends_with("Data")) record += "Data";
    const Descriptor* type = KorvGame::PB::Table::TablePB::descriptor()->file()->pool()->FindMessageTypeByName(
        "KorvGame.PB.Table." + record);
    if (!type) Fail(name, "there is no such table");
    table.rows.reset(google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
    table.field = type->FindFieldByNumber(1);
  }
  return table;
}

// Every language that a text lacks has the English one.
void FillLanguages(LanguagePB& row) {
  static int number = 0;
  row.set_id(++number);
  for (int i = 0; i < row.GetDescriptor()->field_count(); ++i)
    if (auto* field = row.GetDescriptor()->field(i); !row.GetReflection()->HasField(row, field))
      row.GetReflection()->SetString(&row, field, row.english());
}

void ReadRows(const std::string& path, Table& table) {
  std::ifstream in(path);
  std::string line, part;
  int number = 0, begin = 0;
  std::unique_ptr<Message> defaults(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(table.field->message_type())->New());
  const auto* reflection = table.rows->GetReflection();
  auto finish = [&] {
    const int old = reflection->FieldSize(*table.rows, table.field);
    Parse(path, begin, part, *table.rows);
    for (int i = old; i < reflection->FieldSize(*table.rows, table.field); ++i) {
      Message& row = *reflection->MutableRepeatedMessage(table.rows.get(), table.field, i);
      FillFrom(*defaults, row);
      if (row.GetDescriptor()->name() == "LanguagePB") FillLanguages(static_cast<LanguagePB&>(row));
      if (!row.IsInitialized()) Fail(path, row.ShortDebugString() + "\nlacks " + row.InitializationErrorString());
    }
    part.clear();
    begin = number;
  };
  for (; std::getline(in, line); ++number) {
    if (line.starts_with("#all ")) {
      finish();
      defaults->Clear();
      Parse(path, number, line.substr(5), *defaults);
    }
    if (line.starts_with("row ")) line.replace(0, 3, table.field->name());
    part += line + "\n";
  }
  finish();
}

std::map<std::string, LanguagePB*> texts;  // by key

void ReadTexts(const std::string& path,
               const std::function<void(const std::string& key, const std::string& text)>& add) {
  std::ifstream in(path);
  std::string line;
  for (int number = 1; std::getline(in, line); ++number) {
    if (line.empty() || line[0] == '#') continue;
    const size_t sign = line.find(" = ");
    if (sign == line.npos) Fail(path + ":" + std::to_string(number), "expected: Key = Text");
    std::string text = line.substr(sign + 3);
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
    add(line.substr(0, sign), text);
  }
}

void ReadEnglish(const std::string& path, Table& table) {
  ReadTexts(path, [&](const std::string& key, const std::string& text) {
    auto& row = static_cast<LanguagePB&>(*table.rows->GetReflection()->AddMessage(table.rows.get(), table.field));
    if (!texts.emplace(key, &row).second) Fail(path, key + " stands here twice");
    row.set_key(key);
    row.set_english(text);
    FillLanguages(row);
  });
}

// "{0}", "{1}": what the code fills in.
std::multiset<char> Places(const std::string& text) {
  std::multiset<char> places;
  for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at) places.insert(text[at + 1]);
  return places;
}

void ReadTranslation(const std::string& path, const std::string& column) {
  const FieldDescriptor* field = LanguagePB::descriptor()->FindFieldByName(column);
  if (!field) Fail(path, "there is no column " + column);
  ReadTexts(path, [&](const std::string& key, const std::string& text) {
    const auto row = texts.find(key);
    if (row == texts.end()) Fail(path, "there is no text " + key);
    if (Places(text) != Places(row->second->english())) Fail(path, key + " has other {0} than the English text");
    row->second->GetReflection()->SetString(row->second, field, text);
  });
}

}  // namespace

int main(int count, char** arguments) {
  const std::filesystem::path out = arguments[1];
  std::vector<std::filesystem::path> files;
  for (int i = 2; i < count; ++i)
    for (auto& entry : std::filesystem::directory_iterator(arguments[i]))
      if (entry.path().extension() == ".txt") files.push_back(entry.path());
  std::sort(files.begin(), files.end());  // ItemPB.equip.txt stands before ItemPB.txt
  std::stable_sort(files.begin(), files.end(), [](auto& a, auto& b) {
    return a.stem().string().find('.') == std::string::npos && b.stem().string().find('.') != std::string::npos;
  });

  for (auto& path : files) {
    const std::string name = path.filename().string().substr(0, path.filename().string().find('.'));
    if (name == "Texts")
      ReadEnglish(path.string(), TableOf("LanguagePB"));
    else if (name == "Translation")  // sorted behind all texts
      ReadTranslation(path.string(), path.stem().extension().string().substr(1));
    else
      ReadRows(path.string(), TableOf(name));
  }

  std::filesystem::create_directories(out);
  for (auto& [name, table] : tables) {
    std::string file = name + ".data";
    for (char& c : file) c = char(std::tolower(c));
    std::ofstream(out / file, std::ios::binary) << table.rows->SerializeAsString();
  }
}
