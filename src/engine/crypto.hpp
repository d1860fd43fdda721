#pragma once
// Digests and ciphers. Keys are never kept and never logged.
#include <string>
#include <string_view>

namespace engine::Crypto {

std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds,
                            std::size_t size);  // PBKDF2 with HMAC-SHA-1

// AES in CBC mode with PKCS#7 padding; the key has 16, 24 or 32 bytes, the start vector 16. They
// throw on any other size, and on what was not enciphered with this key.
std::string Encrypt(std::string_view plain, std::string_view key, std::string_view start);
std::string Decrypt(std::string_view cipher, std::string_view key, std::string_view start);

}  // namespace engine::Crypto

namespace AESENC {

// Texts: the answer to any error is an empty text.
class AES {
 public:
  std::string AESEncrypt256(std::string_view input, std::string_view key) const;
  std::string AESDecrypt256(std::string_view input, std::string_view key) const;
  std::string AESEncrypt128(std::string_view input,
                            std::string_view key) const;  // its key has 256 bits all the same
  std::string AESDecrypt128(std::string_view input, std::string_view key) const;
};

// Bytes, with a key made from a password; errors are thrown.
class AESEncrypt {
 public:
  std::string AESEncrypt256(std::string_view data, std::string_view password) const;
  std::string AESDecrypt256(std::string_view data, std::string_view password) const;
};

}  // namespace AESENC
