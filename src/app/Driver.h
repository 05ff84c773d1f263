#pragma once
// Plays the client by written commands, one a line, as a finger would. docs/driver.md lists them.

#include <iosfwd>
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

 private:
  using Words = std::vector<std::string>;
  struct Command;
  static const std::vector<Command>& Commands();

  static bool Fits(const std::string& form, const Words& words);
  bool Fail(std::string why);
  bool Answer(const std::string& what);
  bool WaitUntil(double seconds, const std::function<bool()>& done);
  static SceneObject* Seek(const std::string& place, std::string& missing);
  SceneObject* Place(const std::string& place);
  bool Finger(SceneObject* target, Vec2 by);
  std::string Stroke(Vec2 from, Vec2 by);

  bool Wait(const Words& w);
  bool WaitText(const Words& w);
  bool Click(const Words& w);
  bool Type(const Words& w);
  bool Drag(const Words& w);
  bool Tap(const Words& w);
  bool Swipe(const Words& w);
  bool Send(const Words& w);
  bool Drop(const Words& w);
  bool Language(const Words& w);
  bool Text(const Words& w);
  bool Tree(const Words& w);
  bool Windows(const Words& w);
  bool Scene(const Words& w);
  bool Advance(const Words& w);
  bool Shot(const Words& w);
  bool Report(const Words& w);

  std::ostream& out_;
  std::vector<std::string> log_;
  size_t logRead_ = 0;
  int listener_;
};

}  // namespace KorvGame
