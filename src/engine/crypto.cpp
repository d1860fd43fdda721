/*
 * Wraps OpenSSL's digests, password derivation and AES, and builds two text and byte ciphers on
 * them. Digest and Cipher do the work for the Crypto functions and turn OpenSSL's failures into
 * exceptions. The AES class goes through OrEmpty, which makes an empty text of them, while
 * AESEncrypt lets them reach the caller. Key and start vector are derived anew in each call that
 * needs them, so encrypting and decrypting must derive them in exactly the same way.
 */
#include "engine/crypto.hpp"

#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

#include "engine/base64.hpp"
#include "engine/utf16.hpp"

namespace engine::Crypto {

namespace {
const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Digest(std::string_view bytes, const EVP_MD* kind) {
  std::string digest(std::size_t(EVP_MD_get_size(kind)), '\0');
  if (!EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, kind, nullptr))
    throw std::runtime_error("no digest");
  return digest;
}

std::string Cipher(std::string_view input, std::string_view key, std::string_view start, bool encrypt) {
  // The length of the key alone picks the AES variant, so a 32-byte key means AES-256 whatever the
  // caller is named.
  auto* kind = key.size() == 16   ? EVP_aes_128_cbc()
               : key.size() == 24 ? EVP_aes_192_cbc()
               : key.size() == 32 ? EVP_aes_256_cbc()
                                  : nullptr;
  if (!kind || start.size() != 16) throw std::invalid_argument("the key has a wrong length");
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, so one more block is always enough: 16 bytes encipher to 32, 20
  // bytes also to 32. The resize below cuts off what was not written.
  std::string output(input.size() + 16, '\0');
  int size = 0, last = 0;
  // The final step writes behind what the update wrote, hence the offset by size. When
  // deciphering, it also checks the padding, and a failure there throws like the others.
  if (!EVP_CipherInit_ex(context.get(), kind, nullptr, Bytes(key), Bytes(start), encrypt) ||
      !EVP_CipherUpdate(context.get(), Bytes(output), &size, Bytes(input), int(input.size())) ||
      !EVP_CipherFinal_ex(context.get(), Bytes(output) + size, &last))
    throw std::runtime_error("the cipher does not fit the key");
  output.resize(std::size_t(size + last));
  return output;
}
}  // namespace

std::string Sha1(std::string_view bytes) { return Digest(bytes, EVP_sha1()); }
std::string Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }
std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds, std::size_t size) {
  std::string key(size, '\0');
  if (!PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), Bytes(salt), int(salt.size()), rounds,
                         EVP_sha1(), int(size), Bytes(key)))
    throw std::runtime_error("no key from this password");
  return key;
}
std::string Encrypt(std::string_view plain, std::string_view key, std::string_view start) {
  return Cipher(plain, key, start, true);
}
std::string Decrypt(std::string_view cipher, std::string_view key, std::string_view start) {
  return Cipher(cipher, key, start, false);
}

}  // namespace engine::Crypto

namespace AESENC {

namespace {
using namespace engine;

struct KeyAndStart {
  std::string key, start;
};
const std::string NoStart(16, '\0');

// Everything that may throw has to happen inside the work, the derivation and the Base64 included.
// A caller can't tell a failed decryption from a text that was empty.
template <class F>
std::string OrEmpty(F&& work) {
  try {
    return work();
  } catch (const std::exception&) {
    return {};
  }
}
std::string Unpacked(std::string_view text) {
  auto bytes = FromBase64(text);
  return bytes ? *bytes : throw std::invalid_argument("no Base64");
}
// The length in UTF-16 units, as decimal digits; it goes into both derivations, so counting bytes
// instead would change the keys of texts beyond ASCII.
std::string LengthOf(std::string_view key) { return std::to_string(Utf16Length(key)); }

// The older derivation: a hash repeated 99 times, then hashed once more for every block, with the
// block's number in front from the second on. The start vector begins with bytes 8 to 15 once again.
KeyAndStart Derive128(std::string_view key) {
  // The key "abc" starts the chain as "abc3".
  std::string base = std::string(key) + LengthOf(key);
  for (int i = 0; i < 99; ++i) base = Crypto::Sha1(base);
  // A SHA-1 digest has 20 bytes, so the two blocks give 40. The key takes the first 32 of them:
  // all of the first block and 12 bytes of the second.
  auto first = Crypto::Sha1(base), blocks = first + Crypto::Sha1("1" + base);
  return {blocks.substr(0, 32), first.substr(8, 8) + Crypto::Sha1("2" + base).substr(0, 8)};
}
KeyAndStart Derive256(std::string_view password) {
  // 48 bytes are derived at once and split into a key of 32 and a start vector of 16. The salt
  // comes from the password's length, so the password alone is enough to get both again.
  auto derived = Crypto::KeyFromPassword(password, Crypto::Sha256(LengthOf(password)), 65'535, 48);
  return {derived.substr(0, 32), derived.substr(32)};
}
// Two bytes for each unit, in the machine's own byte order; Units reads them back the same way.
std::string UnitBytes(std::u16string_view units) {
  return {reinterpret_cast<const char*>(units.data()), units.size() * 2};
}
std::u16string Units(std::string_view bytes) {
  // Halving drops an odd last byte: 5 bytes give 2 units, and the copy is limited to 4 bytes to
  // match.
  std::u16string units(bytes.size() / 2, u'\0');
  bytes.copy(reinterpret_cast<char*>(units.data()), units.size() * 2);
  return units;
}
}  // namespace

// The key is used as it comes, without derivation, so it must itself have 16, 24 or 32 bytes; any
// other length ends in an empty text.
std::string AES::AESEncrypt256(std::string_view input, std::string_view key) const {
  return OrEmpty([&] { return ToBase64(Crypto::Encrypt(input, key, NoStart)); });
}
std::string AES::AESDecrypt256(std::string_view input, std::string_view key) const {
  return OrEmpty([&] { return Crypto::Decrypt(Unpacked(input), key, NoStart); });
}
// The text is enciphered as UTF-16, unlike in AESEncrypt256, so the two formats can't be read by
// each other's counterpart.
std::string AES::AESEncrypt128(std::string_view input, std::string_view key) const {
  return OrEmpty([&] {
    auto [made, start] = Derive128(key);
    return ToBase64(Crypto::Encrypt(UnitBytes(ToUtf16(input)), made, start));
  });
}
std::string AES::AESDecrypt128(std::string_view input, std::string_view key) const {
  return OrEmpty([&] {
    auto [made, start] = Derive128(key);
    return FromUtf16(Units(Crypto::Decrypt(Unpacked(input), made, start)));
  });
}

// Takes and gives raw bytes, with no Base64 around them.
std::string AESEncrypt::AESEncrypt256(std::string_view data, std::string_view password) const {
  auto [key, start] = Derive256(password);
  return Crypto::Encrypt(data, key, start);
}
std::string AESEncrypt::AESDecrypt256(std::string_view data, std::string_view password) const {
  auto [key, start] = Derive256(password);
  return Crypto::Decrypt(data, key, start);
}

}  // namespace AESENC
