import { md5Encrypt } from '@/network/crypto/md5';

/** Identifies a device key towards the servers. An empty key returns an empty string, `undefined` returns `undefined`. */
export const getKeysMd5 = <Key extends string | undefined>(publicKey: Key): Key | string =>
  publicKey && md5Encrypt(`-----BEGIN PUBLIC KEY-----\n${publicKey}\n-----END PUBLIC KEY-----`);

/** Query key for keys of this device that are bound to the account. Invalidate it after binding or unbinding one. */
export const boundKeys = ['boundKeys'];
