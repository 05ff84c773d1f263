#pragma once
// A stored value with its reader and writer, both of which scripts can replace:
//   PROPERTY(int, Level, 1);      int Level() const; void SetLevel(int value);
// READER leaves out the writer, for values whose change means more than storing it.

#include "util/Hotfix.h"

#define READER(Type, Name, ...) \
 public:                        \
  Type Name() const {           \
    HOTFIX(this);               \
    return Name##_;             \
  }                             \
                                \
 private:                       \
  Type Name##_ { __VA_ARGS__ }

#define PROPERTY(Type, Name, ...) \
 public:                          \
  void Set##Name(Type value) {    \
    HOTFIX(this, value);          \
    Name##_ = std::move(value);   \
  }                               \
  READER(Type, Name, __VA_ARGS__)
