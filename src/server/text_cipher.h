#pragma once
#include "prelude.h"

// Texts that only who knows the key can read: AES-128 in CBC mode, as Base64. The key's first 16 bytes count, and begin
// the chain too, so equal texts look alike: not for secrets.
std::string Encrypt(std::string_view textToEncrypt, std::string_view key);
// Throws for what isn't such a text, or is one of another key.
std::string Decrypt(std::string_view textToDecrypt, std::string_view key);
