// Shows the rows of lists with unions, members, applicants or the union's log, on the main screen and in the town. The
// layout `UnionParts` says how such rows look.
#pragma once

#include "engine/node.h"
#include "guild/union/union_info.h"
#include "guild/union/union_log.h"

std::string unionLogoPicture(int64_t logo, UnionLook look);
std::string unionPostName(int64_t post);
std::string joinConditionText(int64_t limitType);  // the condition for joining a union, such as "申请条件:自由加入"
inline std::string unionLevelText(int64_t level) { return "Lv." + std::to_string(level); }

void showUnionSummary(Node& row, const UnionSummary& one, UnionLook look);
void showUnionRank(Node& row, int rank, const UnionSummary& one, UnionLook look);
void showUnionPlace(Node& row, int place, UnionLook look);  // shows a rank as a medal or a number
void showUnionMember(Node& row, const UnionMember& member);
void showUnionApplicant(Node& row, const UnionApplicant& applicant);
void showUnionLogRow(Node& row, const UnionLogRow& entry);
void showUnionHead(Node& head, UnionLook look);
void showUnionExperience(Node& within, const OwnUnion& own);  // fills the labels for the union's level and experience
