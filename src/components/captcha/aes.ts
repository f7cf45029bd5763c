import { ecb } from '@noble/ciphers/aes.js';

/** Base64 of AES (ECB, PKCS#7) under a key of 16, 24 or 32 letters: what the captcha service reads. */
export function aesEncrypt(text: string, key: string): string {
  const encode = (plain: string) => new TextEncoder().encode(plain);
  const encrypted = ecb(encode(key)).encrypt(encode(text));
  return btoa(String.fromCharCode(...encrypted));
}
