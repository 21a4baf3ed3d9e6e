#pragma once

// All popups, panels and scenes; with TEMPLATES=광산,Mine only those whose names contain one of these words. A word
// that none contains is given as it is, so that a slip fails and doesn't pass for a success.
std::vector<std::string> ChosenScreenNames();
