#pragma once

// Pages outside the game, as a build publishes them. An empty one doesn't exist yet.
inline constexpr const char* kStorePage = "";
inline constexpr const char* kPrivacyPage = "";
