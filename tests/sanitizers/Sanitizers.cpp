// What every program needs when it is built with the sanitisers.

extern "C" {

// Leaks are told by the names of the libraries that made them, so libraries stay loaded.
int dlclose(void*) { return 0; }

// The virtual machine's threads keep their own data where the search for leaks cannot read it.
const char* __lsan_default_options() {
    return "use_tls=0:print_suppressions=0:suppressions=" VELMORRAND_SUPPRESSIONS;
}

const char* __ubsan_default_options() { return "print_stacktrace=1"; }
}
