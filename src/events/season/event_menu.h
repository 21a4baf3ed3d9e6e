#pragma once

// Closes the menu "이벤트", what its tiles open, and every other popup with an EventHead.
void CloseEventPopups();
