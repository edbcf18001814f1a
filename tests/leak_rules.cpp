// Part of every test under the sanitizers: leaks of graphics drivers and font libraries are not ours to mend.

extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\nleak:libSDL2\nleak:libdbus\nleak:libGL\nleak:libEGL\nleak:_dri.so\nleak:"
           "libgallium\n"
           "leak:libLLVM\nleak:libglapi\nleak:libgbm\n";
}

// An unloaded driver could no longer be told by its name.
extern "C" int dlclose(void*) {
    return 0;
}

// Guessing where a driver's thread-local memory lies, the leak search goes astray when that begins just
// behind a page's start, and crashes after a passed test.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}
