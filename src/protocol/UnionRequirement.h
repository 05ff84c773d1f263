#pragma once
// The names of what an alliance must have before a building of its plan opens.

namespace KorvGame::Requirement {

inline constexpr const char *UnionLevel = "union_level", *UnionNum = "union_num", *UnionPower = "union_power",
                            *UnionBuildLv = "union_build_level", *UnionBuildNum = "union_build_num",
                            *UnionBuildUpper = "union_build_upper";

}  // namespace KorvGame::Requirement
