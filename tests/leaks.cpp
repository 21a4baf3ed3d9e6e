// What the graphics driver's libraries never free. It only works while they are loaded, so tests keep their window.
extern "C" const char* __lsan_default_suppressions() { return "leak:libpciaccess\nleak:libgallium\nleak:libEGL\n"; }
