#pragma once
// Whole files, read while frames go on and written when the game ends. Paths are those of BaseUtil.

#include <memory>
#include <sstream>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "engine/Routine.h"
#include "util/BaseUtil.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"

namespace KorvGame {

class BaseUtilCoroutine : public SingletonMB<BaseUtilCoroutine> {
 public:
  using Stream = std::shared_ptr<std::stringstream>;

  // To be asked every frame: nothing until the file has been read. Asking later gives what was read last, and reads
  // the file again.
  Bytes ReadBytesAsyn(const std::string& path);
  Stream ReadStreamAsyn(const std::string& path);
  // Written when the application quits; the last data for a path counts, empty data never does.
  void PreWrite(const std::string& path, Bytes data);
  void PreWrite(const std::string& path, const Stream& data);
  RoutineHandle ExcuteCoroutine(Routine routine);

  void Quitting() override;

 private:
  OrderedMap<std::string, Bytes> DicPreWriteBytes;
  std::unordered_map<std::string, Bytes> DicReadBytesAsynResult;
  std::unordered_set<std::string> ListReadBytesAsynReading;
};

class FileMgr : public Singleton<FileMgr> {
 public:
  using Stream = BaseUtilCoroutine::Stream;

  Bytes ReadBytesAsyn(const std::string& path);
  Stream ReadStreamAsyn(const std::string& path);
  Bytes ReadBytes(const std::string& path);
  Stream ReadStream(const std::string& path);
  bool WriteBytes(const std::string& path, const Bytes& data);
  bool WriteStream(const std::string& path, const Stream& data);
  void PreWriteBytes(const std::string& path, Bytes data);
  void PreWriteStream(const std::string& path, const Stream& data);
  bool DeleteFile(const std::string& path);
};

}  // namespace KorvGame
