/*
 * Converts between plain values: Unix seconds and ticks, bytes and text, delimited text and
 * tables, points and coordinates. Apart from the time origin IT1970, which AlignSystemTime moves
 * and the tick conversions read, the functions keep no state between calls. Reading text runs from
 * GetEncoding, which picks the encoding by its mark, through GetString, which decodes the bytes to
 * UTF-8, to ToArray and ToTable, which cut it up; ToBytes and the other GetString overloads go the
 * opposite way.
 */
#include "util/BaseUtil.h"

#include <openssl/evp.h>
#include <re2/re2.h>

#include <atomic>

#include "engine/SceneParts.h"
#include "engine/Widget.h"
#include "util/Format.h"
#include "util/Hotfix.h"
#include "util/Utf16.h"

namespace KorvGame::BaseUtil {
namespace {

std::atomic<int64_t> IT1970{DateTime::kTicks1970};

// An empty separator never matches, so the whole text comes back as one part. Empty parts are kept
// here; ToArray decides which of them go.
TextArray Split(std::string_view text, std::string_view separator) {
  TextArray parts;
  for (size_t at; !separator.empty() && (at = text.find(separator)) != std::string_view::npos;) {
    parts.emplace_back(text.substr(0, at));
    text.remove_prefix(at + separator.size());
  }
  parts.emplace_back(text);
  return parts;
}

std::array<uint8_t, 16> Digest(const void* data, size_t size) {
  std::array<uint8_t, 16> digest{};
  EVP_Digest(data, size, digest.data(), nullptr, EVP_md5(), nullptr);
  return digest;
}

}  // namespace

int64_t ToTicks(int UnixTime) {
  HOTFIX(UnixTime);
  return UnixTime * DateTime::kTicksPerSecond + IT1970;
}

// The new origin is reckoned from the current one, so calls add up: 10 and then 5 move it by 15
// seconds.
void AlignSystemTime(int UnixTime) {
  HOTFIX(UnixTime);
  IT1970 = ToTicks(UnixTime);
}

// The division cuts towards zero, so up to a second on either side of the origin gives 0.
int ToUnixTime(int64_t Ticks) {
  HOTFIX(Ticks);
  return int((Ticks - IT1970) / DateTime::kTicksPerSecond);
}

int ToUnixTime(DateTime Time) {
  HOTFIX(Time);
  return ToUnixTime(Time.Ticks);
}

std::array<uint8_t, 16> ToMD5(int Data) {
  HOTFIX(Data);
  const uint32_t d = uint32_t(Data);
  // Taken apart by shifts, low byte first, so the hash does not depend on the machine's byte
  // order: 1 is hashed as 01 00 00 00.
  const uint8_t bytes[] = {uint8_t(d), uint8_t(d >> 8), uint8_t(d >> 16), uint8_t(d >> 24)};
  return Digest(bytes, sizeof bytes);
}

std::array<uint8_t, 16> ToMD5(const Bytes& Data) {
  HOTFIX(Data);
  return Digest(Data.data(), Data.size());
}

std::string ToBase64(const Bytes& Data) {
  HOTFIX(Data);
  // Every started group of 3 bytes takes 4 characters: 4 bytes give 8. The closing zero that
  // EVP_EncodeBlock writes falls on the string's own terminator.
  std::string text((Data.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), Data.data(), int(Data.size()));
  return text;
}

Bytes FromBase64(std::string_view text) {
  HOTFIX(text);
  Bytes bytes(text.size() / 4 * 3);
  if (text.size() % 4) return {};
  const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const uint8_t*>(text.data()), int(text.size()));
  // "TQ==" decodes to 3 bytes, of which 2 are fill, so 1 remains. On bad input the decoder returns
  // -1, and the max below turns that into an empty result.
  const int fill = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;  // decoded as zeros
  bytes.resize(std::max(size - fill, 0));
  return bytes;
}

// Empty parts at the end always go, those in between only with dropEmpty: "a,,b,," gives "a", "",
// "b", or "a", "b". An empty text gives no parts at all.
TextArray ToArray(std::string_view SData, std::string_view SLineNode, bool dropEmpty) {
  HOTFIX(SData, SLineNode, dropEmpty);
  TextArray parts = Split(SData, SLineNode);
  if (dropEmpty) std::erase(parts, "");
  while (!parts.empty() && parts.back().empty()) parts.pop_back();
  return parts;
}

TextTable ToTable(std::string_view SData, std::string_view SLineNode, std::string_view STabNode) {
  HOTFIX(SData, SLineNode, STabNode);
  TextTable rows;
  // A blank line between others stays as an empty row, so the rows after it keep their index.
  for (const std::string& line : ToArray(SData, SLineNode)) rows.push_back(ToArray(line, STabNode));
  return rows;
}

std::string GetString(const TextArray& DataArray, std::string_view SLineNode) {
  HOTFIX(DataArray, SLineNode);
  std::string text;
  for (size_t i = 0; i < DataArray.size(); ++i) text.append(i ? SLineNode : "").append(DataArray[i]);
  return text;
}

std::string GetString(const TextTable& DataTable, std::string_view SLineNode, std::string_view STabNode) {
  HOTFIX(DataTable, SLineNode, STabNode);
  TextArray lines;
  for (const TextArray& row : DataTable) lines.push_back(GetString(row, STabNode));
  return GetString(lines, SLineNode);
}

Bytes GetBom(Encoding Enc) {
  HOTFIX(Enc);
  switch (Enc) {
    case Encoding::UTF8:
      return {0xEF, 0xBB, 0xBF};
    case Encoding::Unicode:
      return {0xFF, 0xFE};
    case Encoding::BigEndianUnicode:
      return {0xFE, 0xFF};
    default:
      return {};
  }
}

// A mark in the data wins over Enc, which counts only for unmarked data; None then means UTF-8.
// Empty data gives None.
Encoding GetEncoding(const Bytes& Data, Encoding Enc) {
  HOTFIX(Data, Enc);
  if (Data.empty()) return Encoding::None;
  for (Encoding marked : {Encoding::UTF8, Encoding::Unicode, Encoding::BigEndianUnicode}) {
    const Bytes bom = GetBom(marked);
    if (Data.size() >= bom.size() && std::equal(bom.begin(), bom.end(), Data.begin())) return marked;
  }
  return Enc == Encoding::None ? Encoding::UTF8 : Enc;
}

std::string GetString(const Bytes& Data, Encoding Enc) {
  HOTFIX(Data, Enc);
  const Encoding encoding = GetEncoding(Data, Enc);
  const Bytes bom = GetBom(encoding);
  // Checked again because the encoding may come from Enc alone, and then the first bytes are text
  // that must stay.
  const bool marked = !bom.empty() && Data.size() >= bom.size() && std::equal(bom.begin(), bom.end(), Data.begin());
  const std::span<const uint8_t> body = std::span(Data).subspan(marked ? bom.size() : 0);
  if (encoding == Encoding::None || encoding == Encoding::UTF8) return std::string(body.begin(), body.end());
  std::u16string units;
  if (encoding == Encoding::Latin1) {
    // Each Latin-1 byte has the same value as its UTF-16 unit, so widening is enough.
    units.assign(body.begin(), body.end());
  } else {
    // Index of the low byte within a pair: 41 00 in Unicode and 00 41 in BigEndianUnicode both
    // give "A". An odd byte at the end is dropped.
    const int low = encoding == Encoding::Unicode ? 0 : 1;
    for (size_t i = 0; i + 1 < body.size(); i += 2) units += char16_t(body[i + low] | body[i + 1 - low] << 8);
  }
  return KorvGame::ToUtf8(units);
}

Bytes ToBytes(std::string_view SData, Encoding Enc) {
  HOTFIX(SData, Enc);
  if (Enc == Encoding::None) Enc = Encoding::UTF8;
  Bytes bytes = GetBom(Enc);
  if (Enc == Encoding::UTF8) {
    bytes.insert(bytes.end(), SData.begin(), SData.end());
    return bytes;
  }
  // Works by UTF-16 units, so in Latin-1 a character outside the basic plane becomes two question
  // marks.
  for (char16_t unit : ToUtf16(SData)) {
    const uint8_t low = uint8_t(unit), high = uint8_t(unit >> 8);
    if (Enc == Encoding::Latin1)
      bytes.push_back(high ? '?' : low);
    else
      bytes.insert(bytes.end(), {Enc == Encoding::Unicode ? low : high, Enc == Encoding::Unicode ? high : low});
  }
  return bytes;
}

bool IsMatch(std::string_view Input, std::string_view Pattern) {
  HOTFIX(Input, Pattern);
  RE2::Options quiet;
  quiet.set_log_errors(false);
  const RE2 expression(re2::StringPiece(Pattern.data(), Pattern.size()), quiet);
  return expression.ok() && RE2::PartialMatch(re2::StringPiece(Input.data(), Input.size()), expression);
}

std::string AnalysisConfig(std::string_view input) {
  HOTFIX(input);
  std::string out;
  int items = 0;
  for (size_t i = 0; i < input.size();) {
    // End of the run of letters after a percent sign. The whole run makes one placeholder, so
    // "%sd" gives "{0}"; a sign with no such letter behind it, as in "50% off", is copied as it
    // is.
    const size_t letters = input[i] == '%' ? std::min(input.find_first_not_of("sdSD", i + 1), input.size()) : i;
    if (letters > i + 1) {
      out += "{" + std::to_string(items++) + "}";
      i = letters;
    } else {
      out += input[i++];
    }
  }
  return out;
}

std::string ToUTF8(std::string_view unicodeString) {
  HOTFIX(unicodeString);
  return KorvGame::ToUtf8(ToUtf16(unicodeString));
}

// Start and Target only fix the line, which goes on beyond them: from (0,0) to (4,8), Line = 2
// gives 4 and Line = 5 gives 10. A crossing at height -1 looks the same as the answer for a
// vertical line.
float CrossX(float Line, Vec2 Start, Vec2 Target) {
  HOTFIX(Line, Start, Target);
  if (Start.x == Target.x) return -1;
  return Start.y + (Line - Start.x) * (Target.y - Start.y) / (Target.x - Start.x);
}

float CrossY(float Line, Vec2 Start, Vec2 Target) {
  HOTFIX(Line, Start, Target);
  // With the axes swapped this is the same problem; -1 now stands for a horizontal line.
  return CrossX(Line, {Start.y, Start.x}, {Target.y, Target.x});
}

Vec2 ToCoordinate(Vec2 Target, Vec2 ContentX, Vec2 ContentY) {
  HOTFIX(Target, ContentX, ContentY);
  // The cross product with ContentX removes u from the equation, leaving a = v * c. With ContentX
  // (2,1), ContentY (-2,1) and Target (0,2), a and c are both -4, so v = 1, u = 1 and the result
  // is (1,-1).
  const float a = Target.x * ContentX.y - Target.y * ContentX.x;
  if (a == 0) return {ContentX.Length() > 0 ? Target.Length() / ContentX.Length() : 0, 0};
  const float c = ContentY.x * ContentX.y - ContentY.y * ContentX.x;
  // Parallel axes span no plane, so there is no unique answer and the result is zero.
  if (c == 0) return {};
  const float v = a / c;
  // Divides by whichever part of ContentX is not zero; both can't be, since c would have been 0.
  const float u = ContentX.x != 0 ? (Target.x - v * ContentY.x) / ContentX.x : (Target.y - v * ContentY.y) / ContentX.y;
  return {u, -v};
}

Vec3 ToCoordinate(Vec3 Target, Vec3 ContentX, Vec3 ContentY) {
  HOTFIX(Target, ContentX, ContentY);
  const Vec2 flat = ToCoordinate(Vec2{Target.x, Target.z}, Vec2{ContentX.x, ContentX.z}, Vec2{ContentY.x, ContentY.z});
  return {flat.x, 0, flat.y};
}

// Not an ordering to sort by: (1,0,0) against (0,1,0) gives 1 either way round, and equal points
// give -1.
int ComparsionMonotone(Vec3 TargetA, Vec3 TargetB) {
  HOTFIX(TargetA, TargetB);
  return TargetA.x > TargetB.x || TargetA.y > TargetB.y || TargetA.z > TargetB.z ? 1 : -1;
}

int ToTextAnchor(Vec2 Target, float Center) {
  HOTFIX(Target, Center);
  // The limits belong to the outer cells: with Center 0.3, (0.5,-0.5) is column 2, row 2, hence 8.
  // With Center 0 the middle column and row can't be reached.
  const int column = Target.x >= Center ? 2 : Target.x <= -Center ? 0 : 1;
  const int row = Target.y >= Center ? 0 : Target.y <= -Center ? 2 : 1;
  return row * 3 + column;
}

std::string GetHierarchPath(const SceneObject* This, const SceneObject* Root) {
  HOTFIX(This, Root);
  std::string path = This->Name();
  // Root's own name is left out. If Root is null or not above This, the path starts at the topmost
  // node. This itself must not be null.
  for (const SceneObject* above = This->Parent(); above && above != Root; above = above->Parent())
    path = above->Name() + "/" + path;
  return path;
}

Vec2 GetSpriteRect(const SceneObject* obj) {
  HOTFIX(obj);
  constexpr float kPixelsPerUnit = 100;
  const auto* picture = obj ? obj->Get<Engine::ScenePicture>() : nullptr;
  return picture ? picture->Size() * kPixelsPerUnit : Vec2{};
}

Vec2 GetUIRect(const SceneObject* obj) {
  HOTFIX(obj);
  const Widget* widget = obj ? obj->Get<Widget>() : nullptr;
  return widget ? Vec2{float(widget->Width()), float(widget->Height())} : Vec2{};
}

Vec3 GetUIRectPosition(const SceneObject* obj) {
  HOTFIX(obj);
  if (!obj) return {};
  const Widget* widget = obj->Get<Widget>();
  return widget ? widget->WorldCenter() : obj->Position();
}

Vec3 SyncHeight(Vec3 position, float baseZ) {
  HOTFIX(position, baseZ);
  // Depth grows by 0.01 per unit of height: y = 200 with baseZ = 1 gives z = 3. The incoming z is
  // discarded.
  return {position.x, position.y, position.y * 0.01f + baseZ};
}

}  // namespace KorvGame::BaseUtil
