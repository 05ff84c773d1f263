/*
 * Reads constants by name and keeps the two tables of texts small by dropping unread languages
 * before they are decoded. SetLanguage stores the column that WithoutOthers keeps, then has the
 * loaded tables decode their files again.
 */
#include "config/TextTables.h"

#include <google/protobuf/io/coded_stream.h>

#include <charconv>

#include "config/MakeTable.h"
#include "engine/File.h"
#include "util/Parse.h"

namespace KorvGame::PB::Table {

int ArgsTable::GetArgs(const std::string& name) const {
  HOTFIX(this, name);
  const auto row = GetDataByName(name);
  return row ? Parse<int>(row->value()).value_or(0) : 0;
}

namespace {

int language = LanguagePB::kEnglishFieldNumber;

// A file of texts without the languages that nobody reads now. A row has its key, its number, and then texts. What is
// damaged stays so, for the table to refuse.
std::string WithoutOthers(const std::string& body) {
  using google::protobuf::io::CodedInputStream, google::protobuf::io::CodedOutputStream;
  // Only for finding borders; the bytes are copied from body unchanged.
  CodedInputStream in(reinterpret_cast<const uint8_t*>(body.data()), int(body.size()));
  std::string kept, row;
  uint8_t length[5];
  for (uint32_t size; in.ReadTag() && in.ReadVarint32(&size); row.clear()) {
    const int end = in.CurrentPosition() + int(size);
    for (int begin; (begin = in.CurrentPosition()) < end;) {
      const int column = int(in.ReadTag() >> 3);
      // For the number, the varint is the value itself, so nothing is left to skip.
      if (!in.ReadVarint32(&size) || (column != LanguagePB::kIDFieldNumber && !in.Skip(int(size)))) return body;
      if (column <= LanguagePB::kIDFieldNumber || column == LanguagePB::kEnglishFieldNumber || column == language)
        row.append(body, size_t(begin), size_t(in.CurrentPosition() - begin));
    }
    // A text that runs past its row's end means damage.
    if (in.CurrentPosition() != end) return body;
    kept += body[0];  // every row begins like the first
    // The row has shrunk and needs a new length: 300 bytes are written as AC 02.
    kept.append(length, CodedOutputStream::WriteVarint32ToArray(uint32_t(row.size()), length)) += row;
  }
  // ReadTag also gives 0 for a bad tag, so the end has to be checked.
  return in.ConsumedEntireMessage() ? kept : body;
}

}  // namespace

void LanguageTable::SetLanguage(int column) {
  HOTFIX(column);
  if (std::exchange(language, column) == column) return;
  // The other languages were dropped at decoding, so only the file has them. The device's copy is
  // tried before the one in the assets.
  const auto readAgain = [](auto* table) {
    if (!table->GetCount()) return;  // it will come in the new language
    for (const std::string& folder : {TableDataMgr::Source.deviceFolder, TableDataMgr::Source.assetsFolder})
      if (auto body = Engine::ReadFile(folder + "data/" + table->FileName()); body && table->Decode(*body)) return;
  };
  readAgain(TableDataMgr::GetTable<LanguageTable>());
  readAgain(TableDataMgr::GetTable<LanguagetwoTable>());
}

bool LanguageTable::Decode(const std::string& body) {
  HOTFIX(this, body);
  return TableCore::Decode(WithoutOthers(body));
}

bool LanguagetwoTable::Decode(const std::string& body) {
  HOTFIX(this, body);
  return TableCore::Decode(WithoutOthers(body));
}

const TablesOf<ArgsTable, ErrorCodeTable, LanguageTable, LanguagetwoTable, LanguageTypeTable, DescTable, HelpTable,
               SoundsTable, SpriteNameTable, CurrencyBaseTable>
    kTextTables;

}  // namespace KorvGame::PB::Table
