import { md5Encrypt } from '@/network/crypto/md5';

/** By which the servers know a key of a phone. No key gives no text, an unknown one nothing. */
export const getKeysMd5 = <Key extends string | undefined>(publicKey: Key): Key | string =>
  publicKey && md5Encrypt(`-----BEGIN PUBLIC KEY-----\n${publicKey}\n-----END PUBLIC KEY-----`);

/** Names what the account knows of this phone's key, for the cache. Whoever binds or unbinds one drops it. */
export const boundKeys = ['boundKeys'];
