#include "backend/secrets.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

namespace backend {
namespace {

std::string Hex(std::span<const unsigned char> bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    for (const int digit : {byte >> 4, byte & 15}) text += "0123456789abcdef"[digit];
  }
  return text;
}

template <size_t count>
std::array<unsigned char, count> RandomBytes() {
  std::array<unsigned char, count> bytes;
  if (RAND_bytes(bytes.data(), bytes.size()) != 1) throw std::runtime_error("the system gives no random numbers");
  return bytes;
}

}  // namespace

std::string RandomText() { return Hex(RandomBytes<32>()); }

std::string RandomWord() {
  constexpr std::string_view kLetters = "abcdefghijkmnpqrstuvwxyz23456789";
  std::string word;
  for (const unsigned char byte : RandomBytes<16>()) word += kLetters[byte % kLetters.size()];
  return word;
}

std::string SealOf(const std::string& key, const std::string& text) {
  constexpr size_t kBytes = 16;
  std::array<unsigned char, SHA256_DIGEST_LENGTH> seal;
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(text.data()),
       text.size(), seal.data(), nullptr);
  return Hex(std::span(seal).first<kBytes>());
}

std::string HashOf(const std::string& secret) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> hash;
  SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), hash.data());
  return Hex(hash);
}

bool SameSecret(const std::string& one, const std::string& other) {
  return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

}  // namespace backend
