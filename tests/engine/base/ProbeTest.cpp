/*
 * Declares Probe itself, without a header, and expects 3 for "abc".
 */
#include <gtest/gtest.h>
#include <string>
int Probe(const std::string& s);
TEST(Probe, Works) { EXPECT_EQ(Probe("abc"), 3); }
