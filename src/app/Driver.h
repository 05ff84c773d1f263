#pragma once
// Plays the client by written commands, one a line, as a finger would. docs/driver.md lists them.

#include <filesystem>
#include <fstream>
#include <iosfwd>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/SceneObject.h"

namespace KorvGame {

class Driver {
 public:
  explicit Driver(std::ostream& out);
  ~Driver();

  // Obeys every line; false at the first that fails, which has then printed what was there instead.
  bool Obey(std::istream& commands);
  bool Obey(const std::string& line);
  bool ObeyFile(const std::filesystem::path& file, const std::vector<std::string>& given = {});

 private:
  using Words = std::vector<std::string>;
  struct Command;
  static const std::vector<Command>& Commands();

  static bool Fits(const std::string& form, const Words& words);
  bool ObeyNext(const std::string& line);
  bool Fail(std::string why);
  bool Answer(const std::string& what);
  void Pass(double seconds);
  bool WaitUntil(double seconds, const std::function<bool()>& done);
  static SceneObject* Seek(const std::string& place, std::string& missing);
  SceneObject* Place(const std::string& place);
  bool Finger(SceneObject* target, Vec2 by);
  std::string Stroke(Vec2 from, Vec2 by);

  bool Wait(const Words& w);
  bool WaitText(const Words& w);
  bool Click(const Words& w);
  bool Close(const Words& w);
  bool Type(const Words& w);
  bool Drag(const Words& w);
  bool Tap(const Words& w);
  bool Swipe(const Words& w);
  bool Fingers(const Words& w);
  bool At(const Words& w);
  bool Hit(const Words& w);
  bool Where(const Words& w);
  bool Send(const Words& w);
  bool SendMember(const Words& w);
  bool Open(const Words& w);
  bool Fill(const Words& w);
  bool Store(const Words& w);
  bool Drop(const Words& w);
  bool Language(const Words& w);
  bool Text(const Words& w);
  bool Tree(const Words& w);
  bool Windows(const Words& w);
  bool Scene(const Words& w);
  bool Advance(const Words& w);
  bool Frame(const Words& w);
  bool Pace(const Words& w);
  bool Shot(const Words& w);
  bool TellWords(const Words& w);
  void WriteWords(const std::string& picture);
  bool Report(const Words& w);
  bool Include(const Words& w);
  bool Away(const Words& w);
  bool Enter(const Words& w);
  bool Server(const Words& w);
  bool Skip(const Words& w);
  bool Day(const Words& w);
  bool Look(const Words& w);
  bool Pinch(const Words& w);
  bool Tile(const Words& w);
  bool Press(const Words& w);
  bool Release(const Words& w);
  bool Slide(const Words& w);
  bool Submit(const Words& w);
  bool Keys(const Words& w);
  bool Texts(const Words& w);
  bool Frames(const Words& w);
  bool Check(const Words& w);
  bool CheckPictured(const Words& w);
  bool ExpectError(const Words& w);

  std::ostream& out_;
  std::vector<std::string> log_;
  size_t logRead_ = 0, logAtCommand_ = 0;  // "wait log" goes back no further than to the command before it
  std::vector<std::string> errors_;        // since the last check
  std::set<std::string> pictured_;         // windows
  std::ofstream words_;
  size_t framesRead_ = 0;
  double frame_;                  // seconds that a frame lasts while the player waits
  std::optional<Vec2> held_;      // where the finger is down
  std::filesystem::path folder_;  // of the file that is being obeyed
  bool toldToQuit_ = false;
  int listener_;
};

}  // namespace KorvGame
