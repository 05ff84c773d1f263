#pragma once
// Named jobs: the beginning runs on a pool thread, the end on the main thread.
//
//   ThreadHelper::Instance()->RunAsync("ParseTmxMap", [text](auto&) { Parse(text); }, {});

#include <any>
#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>

namespace KorvGame {

using ThreadCallBack = std::function<void(const std::any& objs)>;

class ThreadHelper {
 public:
  static ThreadHelper* Instance();  // first on the main thread

  // A job without an end callback leaves the table when it is done; one with it stays there, over, and can run again.
  ThreadHelper* RunAsync(const std::string& threadName, ThreadCallBack fun, std::any args);
  // Throws while a job of that name is running. One that is over runs once more, as it was first given.
  ThreadHelper* RunAsync(const std::string& threadName, ThreadCallBack fun, std::any beginArgs, ThreadCallBack callBack,
                         std::any endArgs);
  // These throw for an unknown name, and do nothing while the job is running.
  ThreadHelper* RunThreadAgain(const std::string& threadName);
  ThreadHelper* RunThreadAgain(const std::string& threadName, std::any args);
  ThreadHelper* RunThreadAgain(const std::string& threadName, ThreadCallBack callBack, std::any beginArgs,
                               std::any endArgs);
  ThreadHelper* MainThreadCallBack(ThreadCallBack callBack, std::any args);  // from any thread

  bool IsOver(const std::string& threadName);  // throws for an unknown name
  bool IsContains(const std::string& threadName);
  void RemoveThread(const std::string& threadName);
  void RemoveThreadAll();

  void Update();  // runs the callbacks that wait for the main thread

 private:
  struct ThreadModel {
    std::string Name;
    std::atomic<bool> IsOver{false}, IsStart{false};  // over stays set while a job runs again
    ThreadCallBack BeginCallBack, EndCallBack;
    std::any BeginArgs, EndArgs;
  };
  struct ImmediatelyThread {
    ThreadCallBack CallBack;
    std::any Args;
  };

  ThreadHelper* Again(const std::string& threadName, const std::function<void(ThreadModel&)>& change);
  void Start(const std::shared_ptr<ThreadModel>& job);
  std::shared_ptr<ThreadModel> Find(const std::string& threadName);

  std::mutex lock_;  // for both
  std::deque<ImmediatelyThread> _ImmediatelyThreadList;
  std::unordered_map<std::string, std::shared_ptr<ThreadModel>> _ThreadDic;
};

}  // namespace KorvGame
