#include "modes/hub/mode_visits.h"
#include "server/tables/table.h"

namespace {

const TableRules kInfoRules{"Info", {.order = 611}};
const TableOf<ModeVisits> kInfo("Info", [](TableOf<ModeVisits>& table) {
  table
      .Object("전투컨텐츠UI",
              [](auto& object) {
                object.Column("황금동굴", &ModeVisits::GoldDungeon_UI)
                    .Column("수련장", &ModeVisits::TrainingCenter_UI)
                    .Column("알수없는자", &ModeVisits::UnknownMen_UI)
                    .Column("스승의가르침", &ModeVisits::Teacher_UI)
                    .Column("정령의숲", &ModeVisits::SpriritForest_UI)
                    .Column("도전동굴", &ModeVisits::ChallengeMonster_UI)
                    .Column("지혜의동굴", &ModeVisits::WisdomWave_UI)
                    .Column("어둠의제단", &ModeVisits::Darkness_UI)
                    .Column("용병훈련소", &ModeVisits::SoldierSchool_UI)
                    .Column("광산입구", &ModeVisits::Mine_UI)
                    .Column("하늘섬", &ModeVisits::SkyLand_UI)
                    .Column("검사의길", &ModeVisits::Swordsman_UI)
                    .Column("시험의탑", &ModeVisits::TestTower_UI)
                    .Column("PVE", &ModeVisits::Pve_UI)
                    .Column("길드레이드", &ModeVisits::GuildRade_UI)
                    .Column("길드점령전", &ModeVisits::GuildWar_UI);
              })
      .AtLeast(0)
      .Column("Fisrt_login", &ModeVisits::Fisrt_login)
      .Column("Fisrt_SetEffect", &ModeVisits::Fisrt_SetEffect);
});

}  // namespace
