// Linked into sanitizer builds: what a graphics driver leaks can be named only while its library stays
// loaded.
extern "C" int dlclose(void*)
{
    return 0;
}
