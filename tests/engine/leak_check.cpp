// Keeps all libraries loaded during the leak check. The graphics driver keeps memory in global variables, which would
// be reported as leaks after the driver was unloaded.
#ifdef __SANITIZE_ADDRESS__
extern "C" __attribute__((visibility("default"))) int dlclose(void*) noexcept { return 0; }
#endif
