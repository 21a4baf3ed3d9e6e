#pragma once

// The patterns with which a boss strengthens himself or hinders the hero.
enum class Boss_Buff {
  방어력,
  회피,
  스턴,
  공격력증가,
  힐,
  반사,
  탈진,
  약점,
  흡혈,
  중독,
  위협,
  둔화,
  치명타,
  마법방어력,
  마법강타
};
