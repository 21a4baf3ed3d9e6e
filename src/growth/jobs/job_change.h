#pragma once
#include "goods/reword.h"
#include "player/job.h"

constexpr int kLastJob = std::to_underlying(ChangeJob::성인1급);

int CurrentJob();
// What a job's condition compares: a level of the stat shop, or the floor of the altar of darkness.
engine::Property<int>& JobConditionValue(int job);
bool 조건체크(int job);
// None for a chart row whose reward is unknown.
std::optional<_Reword_Item> Reword_Info(int job);

// Only the next job can be taken.
bool CanChangeJob(int job);
bool ChangeJobTo(int job);
