#include "shell/game_manager.h"

int main() { GameManager game; }
