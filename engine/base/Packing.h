#pragma once
#include <openssl/evp.h>
#include <optional>
#include <string>
#include <string_view>
namespace engine {
inline std::string ToBase64(std::string_view b){std::string o(4*((b.size()+2)/3)+1,'\0');int n=EVP_EncodeBlock((unsigned char*)o.data(),(const unsigned char*)b.data(),(int)b.size());o.resize(n);return o;}
inline std::optional<std::string> FromBase64(std::string_view t){if(t.size()%4)return {};std::string o(t.size()/4*3+1,'\0');int n=EVP_DecodeBlock((unsigned char*)o.data(),(const unsigned char*)t.data(),(int)t.size());if(n<0)return {};while(!t.empty()&&t.back()=='='){t.remove_suffix(1);--n;}o.resize(n);return o;}
inline std::string ToBase64Url(std::string_view b){auto s=ToBase64(b);while(!s.empty()&&s.back()=='=')s.pop_back();for(char&c:s){if(c=='+')c='-';if(c=='/')c='_';}return s;}
inline std::optional<std::string> FromBase64Url(std::string_view t){std::string s(t);for(char&c:s){if(c=='-')c='+';if(c=='_')c='/';}while(s.size()%4)s+='=';return FromBase64(s);}
inline std::string UnescapeUri(std::string_view t){std::string o;for(size_t i=0;i<t.size();++i){if(t[i]=='%'&&i+2<t.size()){o+=(char)std::stoi(std::string(t.substr(i+1,2)),nullptr,16);i+=2;}else o+=t[i];}return o;}
}
