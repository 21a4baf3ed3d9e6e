#pragma once
#include "backend/request.h"

namespace backend {

// {"rows"}, the newest 20 first: "title", "content", "postingDate" and, where it has them, "linkUrl", "linkButtonName".
inline Request NoticeList() { return {"noticeList"}; }

}  // namespace backend
