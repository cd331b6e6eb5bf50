/*
 * Gives the length of a text in bytes as int.
 */
#include <string>
int Probe(const std::string& s) { return (int)s.size(); }
