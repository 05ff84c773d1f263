#pragma once

namespace KorvGame {

// The first one lists private conversations, not mails.
enum class MailCategory { Message = 1, Alliance, Activity, System, BattleReport, GatherReport, NpcReport, PVEReport };
constexpr int kMailCategories = int(MailCategory::PVEReport);

}  // namespace KorvGame
