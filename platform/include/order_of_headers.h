// For the headers that cannot stand alone on Windows.
#if defined(_WIN32) && !defined(_WINDOWS_)
#error "<windows.h> must come first"
#endif
