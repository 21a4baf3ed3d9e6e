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

// A hash has one length, so no word reaches into the address.
std::string Statement(const std::string& word, const std::string& address) { return HashOf(word) + address; }

constexpr size_t kKey = 32, kSignature = 64;  // bytes of Ed25519
using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Signing = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

const unsigned char* Bytes(const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); }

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
  HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), Bytes(text), text.size(), seal.data(), nullptr);
  return Hex(std::span(seal).first<kBytes>());
}

std::string ProofOf(const std::string& secret, const std::string& word, const std::string& address) {
  static_assert(SHA256_DIGEST_LENGTH == kKey);
  std::array<unsigned char, kKey> seed;
  SHA256(Bytes(secret), secret.size(), seed.data());
  std::array<unsigned char, kKey + kSignature> proof;
  size_t key_size = kKey, size = kSignature;
  const std::string text = Statement(word, address);
  const Key key(EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, seed.data(), seed.size()), EVP_PKEY_free);
  const Signing signing(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  if (EVP_PKEY_get_raw_public_key(key.get(), proof.data(), &key_size) != 1 ||
      EVP_DigestSignInit(signing.get(), nullptr, nullptr, nullptr, key.get()) != 1 ||
      EVP_DigestSign(signing.get(), proof.data() + kKey, &size, Bytes(text), text.size()) != 1) {
    throw std::runtime_error("the system can't sign");
  }
  return Hex(proof);
}

std::string ProvenKey(const std::string& proof, const std::string& word, const std::string& address) {
  std::array<unsigned char, kKey + kSignature> bytes;
  size_t size = 0;
  if (OPENSSL_hexstr2buf_ex(bytes.data(), bytes.size(), &size, proof.c_str(), 0) != 1 || size != bytes.size())
    return "";
  const std::string text = Statement(word, address);
  const Key key(EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, bytes.data(), kKey), EVP_PKEY_free);
  const Signing signing(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  const bool holds = EVP_DigestVerifyInit(signing.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
                     EVP_DigestVerify(signing.get(), bytes.data() + kKey, kSignature, Bytes(text), text.size()) == 1;
  return holds ? Hex(std::span(bytes).first<kKey>()) : "";
}

std::string HashOf(const std::string& secret) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> hash;
  SHA256(Bytes(secret), secret.size(), hash.data());
  return Hex(hash);
}

bool SameSecret(const std::string& one, const std::string& other) {
  return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

}  // namespace backend
