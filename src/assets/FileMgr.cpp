/*
 * Reads and writes whole files, either at once or over frames. A read over frames sends a web
 * request whose answer is kept in a map by path, and callers poll until their data turns up there.
 * Data to be written later waits in memory by path and goes out on quitting. FileMgr holds no
 * state: it passes immediate work to BaseUtil and the rest to the one BaseUtilCoroutine.
 */
#include "assets/FileMgr.h"

#include "engine/WebRequest.h"

namespace KorvGame {
namespace {

Bytes BytesOf(const FileMgr::Stream& stream) {
  // A null stream counts as empty. str() takes the whole buffer, however far the stream has been
  // read.
  const std::string data = stream ? stream->str() : "";
  return {data.begin(), data.end()};
}

}  // namespace

// ---- over frames ----

Bytes BaseUtilCoroutine::ReadBytesAsyn(const std::string& path) {
  HOTFIX(this, path);
  // insert tells whether the path was new, so a path has one request under way at a time, however
  // often it is asked for.
  if (ListReadBytesAsynReading.insert(path).second) {
    const std::string place = BaseUtil::GetReadPath(path);
    WebRequest::Send({.url = place}, {this, [=, this](const WebRequest& answer) {
                                        // Taken out before the check for empty data, so that the
                                        // next call after a failed read sends a new request. An
                                        // earlier result stays available.
                                        ListReadBytesAsynReading.erase(path);
                                        const std::string& data = answer.Data();
                                        if (data.empty()) return BaseUtil::ReportUnreadable(place);
                                        DicReadBytesAsynResult[path] = {data.begin(), data.end()};
                                      }});
  }
  const auto found = DicReadBytesAsynResult.find(path);
  return found == DicReadBytesAsynResult.end() ? Bytes() : found->second;
}

BaseUtilCoroutine::Stream BaseUtilCoroutine::ReadStreamAsyn(const std::string& path) {
  HOTFIX(this, path);
  const Bytes bytes = ReadBytesAsyn(path);
  return bytes.empty() ? nullptr : std::make_shared<std::stringstream>(std::string(bytes.begin(), bytes.end()));
}

void BaseUtilCoroutine::PreWrite(const std::string& path, Bytes data) {
  HOTFIX(this, path, data);
  if (!data.empty()) DicPreWriteBytes[path] = std::move(data);
}

void BaseUtilCoroutine::PreWrite(const std::string& path, const Stream& data) {
  HOTFIX(this, path, data);
  // A null stream becomes empty bytes, which leave earlier data for the path in place.
  PreWrite(path, BytesOf(data));
}

RoutineHandle BaseUtilCoroutine::ExcuteCoroutine(Routine routine) {
  HOTFIX(this, routine);
  return StartRoutine(std::move(routine));
}

void BaseUtilCoroutine::Quitting() {
  HOTFIX(this);
  for (auto& [path, data] : DicPreWriteBytes) BaseUtil::Write(path, data);
}

// ---- the door ----

Bytes FileMgr::ReadBytesAsyn(const std::string& path) {
  HOTFIX(this, path);
  return BaseUtilCoroutine::Instance()->ReadBytesAsyn(path);
}
FileMgr::Stream FileMgr::ReadStreamAsyn(const std::string& path) {
  HOTFIX(this, path);
  return BaseUtilCoroutine::Instance()->ReadStreamAsyn(path);
}
Bytes FileMgr::ReadBytes(const std::string& path) {
  HOTFIX(this, path);
  return BaseUtil::ReadBytes(path);
}
FileMgr::Stream FileMgr::ReadStream(const std::string& path) {
  HOTFIX(this, path);
  return BaseUtil::ReadStream(path);
}
bool FileMgr::WriteBytes(const std::string& path, const Bytes& data) {
  HOTFIX(this, path, data);
  return BaseUtil::Write(path, data);
}
bool FileMgr::WriteStream(const std::string& path, const Stream& data) {
  HOTFIX(this, path, data);
  return BaseUtil::Write(path, BytesOf(data));
}
void FileMgr::PreWriteBytes(const std::string& path, Bytes data) {
  HOTFIX(this, path, data);
  // Until quitting the data is in memory only, and ReadBytesAsyn doesn't look there.
  BaseUtilCoroutine::Instance()->PreWrite(path, std::move(data));
}
void FileMgr::PreWriteStream(const std::string& path, const Stream& data) {
  HOTFIX(this, path, data);
  BaseUtilCoroutine::Instance()->PreWrite(path, data);
}
bool FileMgr::DeleteFile(const std::string& path) {
  HOTFIX(this, path);
  return BaseUtil::DeleteFile(path);
}

}  // namespace KorvGame
