#include "server/text_cipher.h"

#include <openssl/evp.h>

namespace {

constexpr size_t kBlock = 16;

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Run(std::string_view text, std::string_view key, bool encrypts) {
  std::string start(key.substr(0, kBlock));
  start.resize(kBlock);
  std::string result(text.size() + kBlock, '\0');
  int length = 0, rest = 0;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               EVP_CIPHER_CTX_free);
  if (!cipher ||
      !EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, Bytes(start), Bytes(start), encrypts ? 1 : 0) ||
      !EVP_CipherUpdate(cipher.get(), Bytes(result), &length, Bytes(text), static_cast<int>(text.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), Bytes(result) + length, &rest)) {
    throw std::invalid_argument("the text doesn't belong to this key");
  }
  result.resize(static_cast<size_t>(length + rest));
  return result;
}

}  // namespace

std::string Encrypt(std::string_view textToEncrypt, std::string_view key) {
  const std::string secret = Run(textToEncrypt, key, true);
  std::string text((secret.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(static_cast<size_t>(EVP_EncodeBlock(Bytes(text), Bytes(secret), static_cast<int>(secret.size()))));
  return text;
}

std::string Decrypt(std::string_view textToDecrypt, std::string_view key) {
  std::string secret(textToDecrypt.size(), '\0');
  const int size = EVP_DecodeBlock(Bytes(secret), Bytes(textToDecrypt), static_cast<int>(textToDecrypt.size()));
  if (size < 0) throw std::invalid_argument("the text isn't Base64");
  // The padding was decoded too, but is no part of it.
  const auto padding = textToDecrypt.size() - std::min(textToDecrypt.size(), textToDecrypt.find_last_not_of('=') + 1);
  secret.resize(static_cast<size_t>(size) - std::min(padding, static_cast<size_t>(size)));
  return Run(secret, key, false);
}
