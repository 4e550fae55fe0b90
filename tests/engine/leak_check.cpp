// For the leak check no library is ever unloaded. The graphics driver keeps memory in its globals, which would count as
// lost once they are gone.
#ifdef __SANITIZE_ADDRESS__
extern "C" __attribute__((visibility("default"))) int dlclose(void*) noexcept { return 0; }
#endif
