// For the sanitizers: what the font library keeps until the end is no leak of ours, and neither is what the
// graphics driver keeps, which has to stay loaded for that to be seen.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
