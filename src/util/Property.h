#pragma once
// A value that others may read and write, each replaceable by a script:
//
//   KORV_PROPERTY(int, Level, level_)     int Level() const;  void SetLevel(int value);

#include <utility>

#include "util/Hotfix.h"

#define KORV_PROPERTY(Type, Name, member) \
  Type Name() const {                     \
    HOTFIX(this);                         \
    return member;                        \
  }                                       \
  void Set##Name(Type value) {            \
    HOTFIX(this, value);                  \
    member = std::move(value);            \
  }
