#pragma once
// A value that others may read and write, each replaceable by a script:
//
//   KORV_PROPERTY(int, Level, level_)     int Level() const;  void SetLevel(int value);
//   KORV_STORED(int, Level, 1);           the same, with a member of its own that begins with 1
//   KORV_READER(int, Level, level_)       the first half, for values whose change means more than storing it

#include <utility>

#include "util/Hotfix.h"

#define KORV_READER(Type, Name, member) \
  Type Name() const {                   \
    HOTFIX(this);                       \
    return member;                      \
  }

#define KORV_PROPERTY(Type, Name, member) \
  KORV_READER(Type, Name, member)         \
  void Set##Name(Type value) {            \
    HOTFIX(this, value);                  \
    member = std::move(value);            \
  }

#define KORV_STORED(Type, Name, ...) \
 public:                             \
  KORV_PROPERTY(Type, Name, Name##_) \
                                     \
 private:                            \
  Type Name##_ {                     \
    __VA_ARGS__                      \
  }
