#pragma once
#include "prelude.h"

namespace backend {

// 256 random bits, as text.
std::string RandomText();
// What is stored of a secret. It is enough for random ones, which nobody can guess.
std::string HashOf(const std::string& secret);
// Takes the same time for every wrong text.
bool SameSecret(const std::string& one, const std::string& other);
// 80 random bits that a player can type: no letter looks like another one.
std::string RandomWord();
// Only who has the key can make a text's seal.
std::string SealOf(const std::string& key, const std::string& text);

// What a server is known by: whoever has its secret proves so at one address, and for one random word of who asks. So
// nobody can pass it on as his own, or use it again.
std::string ProofOf(const std::string& secret, const std::string& word, const std::string& address);
// The key that belongs to the secret; empty where the proof doesn't hold.
std::string ProvenKey(const std::string& proof, const std::string& word, const std::string& address);

}  // namespace backend
