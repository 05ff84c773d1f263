#pragma once
// What the rest stands on: Unix time, hashes, whole files in the application's folders, encodings, split tables, a bit
// of plane geometry, and where scene objects stand.

#include <array>
#include <cstdint>
#include <memory>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "util/DateTime.h"

namespace KorvGame {
namespace Engine {
class SceneObject;
}

using Bytes = std::vector<uint8_t>;
using TextArray = std::vector<std::string>;
using TextTable = std::vector<TextArray>;

enum class Encoding { None, UTF8, Unicode, BigEndianUnicode, Latin1 };  // Unicode: UTF-16, low byte first

namespace BaseUtil {

// ---- time: ticks are 100 ns since 0001-01-01 ----
int64_t ToTicks(int UnixTime);
void AlignSystemTime(int UnixTime);  // from now on Unix time counts from there
int ToUnixTime(int64_t Ticks);
int ToUnixTime(DateTime Time);

// ---- hashes ----
std::array<uint8_t, 16> ToMD5(int Data);
std::array<uint8_t, 16> ToMD5(const Bytes& Data);
std::string ToBase64(const Bytes& Data);
Bytes FromBase64(std::string_view text);  // empty for what is no Base64

template <class T>
std::vector<T> AddRange(std::vector<T> ArrA, const std::vector<T>& ArrB) {
  ArrA.insert(ArrA.end(), ArrB.begin(), ArrB.end());
  return ArrA;
}

// ---- the application's folders, each with a "/" at its end ----
std::string SPersistent();  // writable
std::string SStreaming();   // what came with the application, read only

// Where to read a path: as it is when it says so itself, else from the writable folder, else from what came along.
std::string GetReadPath(std::string SPath);
// Where to write it: always below the writable folder; empty for a path that leads elsewhere.
std::string GetWritePath(std::string SPath);

// ---- whole files; what can't be read is empty ----
Bytes ReadBytes(const std::string& SPath);
std::shared_ptr<std::stringstream> ReadStream(const std::string& SPath);  // none when there is nothing
std::string ReadString(const std::string& SPath, Encoding Enc = Encoding::None);
TextArray ReadArray(const std::string& SPath, Encoding Enc, std::string_view SLineNode, bool dropEmpty = false);
TextTable ReadTable(const std::string& SPath, Encoding Enc, std::string_view SLineNode, std::string_view STabNode);
// The file is there whole or not at all. True when it was written.
bool Write(const std::string& SPath, const Bytes& Data);
bool Write(const std::string& SPath, const std::stringstream& Ms);
bool Write(const std::string& SPath, std::string_view SData, Encoding Enc = Encoding::None);
bool Write(const std::string& SPath, const TextArray& DataArray, Encoding Enc, std::string_view SLineNode);
bool Write(const std::string& SPath, const TextTable& DataTable, Encoding Enc, std::string_view SLineNode,
           std::string_view STabNode);
// Says that a read gave nothing; a file that truly is empty is broken, and deleted.
void ReportUnreadable(const std::string& place);
bool DeleteFile(const std::string& SPath);  // "file://" locations below the writable folder only

// ---- texts ----
TextArray ToArray(std::string_view SData, std::string_view SLineNode, bool dropEmpty = false);  // no empty ends
TextTable ToTable(std::string_view SData, std::string_view SLineNode, std::string_view STabNode);
std::string GetString(const TextArray& DataArray, std::string_view SLineNode);
std::string GetString(const TextTable& DataTable, std::string_view SLineNode, std::string_view STabNode);
std::string GetString(const Bytes& Data, Encoding Enc = Encoding::None);  // the byte-order mark decides, and is dropped
Encoding GetEncoding(const Bytes& Data, Encoding Enc = Encoding::None);
Bytes GetBom(Encoding Enc);
Bytes ToBytes(std::string_view SData, Encoding Enc = Encoding::None);  // with a byte-order mark
bool IsMatch(std::string_view Input, std::string_view Pattern);        // anywhere in it; false for a bad pattern
std::string AnalysisConfig(std::string_view input);                    // "%s of %d" -> "{0} of {1}"
std::string ToUTF8(std::string_view unicodeString);

// ---- geometry ----
float CrossX(float Line, Vec2 Start, Vec2 Target);  // y where the line crosses x = Line; -1 when it runs along it
float CrossY(float Line, Vec2 Start, Vec2 Target);
// (u, -v) with Target = u * ContentX + v * ContentY; in space the plane is x and z.
Vec2 ToCoordinate(Vec2 Target, Vec2 ContentX, Vec2 ContentY);
Vec3 ToCoordinate(Vec3 Target, Vec3 ContentX, Vec3 ContentY);
int ComparsionMonotone(Vec3 TargetA, Vec3 TargetB);  // 1 when any coordinate of A is greater, else -1
int ToTextAnchor(Vec2 Target, float Center);         // 0 upper left ... 4 centre ... 8 lower right

// ---- scene ----
std::string GetHierarchPath(const Engine::SceneObject* This, const Engine::SceneObject* Root = nullptr);
// Width and height in pixels of an object's picture, and of its widget; 0 when it has none.
Vec2 GetSpriteRect(const Engine::SceneObject* obj);
Vec2 GetUIRect(const Engine::SceneObject* obj);
// The middle of its widget, else its own place.
Vec3 GetUIRectPosition(const Engine::SceneObject* obj);
// Things lower on the screen stand in front.
Vec3 SyncHeight(Vec3 position, float baseZ = 0);

}  // namespace BaseUtil
}  // namespace KorvGame
