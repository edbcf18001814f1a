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
