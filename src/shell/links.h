#pragma once

// Pages outside the game, as a build publishes them. An empty one doesn't exist yet.
inline constexpr const char* kStorePage = "";
inline constexpr const char* kPrivacyPage = "";
inline constexpr const char* kForumPage = "";
inline constexpr const char* CouponLink_Ko = "";
inline constexpr const char* CouponLink_En = "";
inline constexpr const char* TipLink = "";
inline constexpr const char* SwordLevelInfoLink = "";
inline constexpr const char* OpenChatLink = "";
inline constexpr const char* kGateGuidePage = "";
