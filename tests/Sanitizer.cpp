// Options of the address sanitizer, which calls this function when the program starts. With the defaults, it spends a
// fifth of the time of all tests on long stack traces and on filling memory.
extern "C" const char* __asan_default_options()
{
	return "malloc_context_size=5:quarantine_size_mb=16:max_malloc_fill_size=256";
}

// On a display without a session bus, the library of the bus doesn't free what it has allocated for its attempt to
// connect.
extern "C" const char* __lsan_default_suppressions()
{
	return "leak:libdbus";
}
