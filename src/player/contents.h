#pragma once
#include "growth/abilities/ability_state.h"
#include "growth/armour/armour_state.h"
#include "growth/jobs/job_skill_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/pets/pet_state.h"
#include "growth/relics/statues/statue_state.h"
#include "guild/guild_state.h"
#include "modes/challenges/raid/raid_state.h"
#include "modes/challenges/teacher/teacher_wisdom_state.h"
#include "modes/hub/mode_visits.h"
#include "modes/mine/mine_state.h"
#include "modes/wisdom/wisdom_cave_state.h"
#include "progress/attendance.h"
#include "social/chat_notices.h"
#include "social/ranking_rewards.h"

// The state that many features share, put together from one struct a feature. Include only the struct that you
// need, and reach it by `Game().Of<PetState>()`. The table "Contents" has shares of armour, jobs, relics and the guild.
class Contents : public ArmourState,
                 public JobSkillState,
                 public StatueState,
                 public GuildState,
                 public AbilityState,
                 public ModeVisits,
                 public WisdomCaveState,
                 public MercenaryState,
                 public MineState,
                 public PetState,
                 public TeacherWisdomState,
                 public RaidState,
                 public Attendance,
                 public ChatNotices,
                 public RankingRewards {};
