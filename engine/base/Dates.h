#pragma once
#include <ctime>
#include <string>
namespace engine { inline std::string IsoTime(long long s){time_t t=s;tm p{};gmtime_r(&t,&p);char b[40];return std::string(b,strftime(b,40,"%Y-%m-%dT%H:%M:%SZ",&p));} }
