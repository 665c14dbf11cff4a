import type { pki as Pki } from 'node-forge';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { secureStore } from '@/base/store/secureStore';
import { day } from '@/network/clock/spans';
import { Log } from '@/network/log/Log';
import { parseStored } from '@/network/store/json';
import { ensureRandomSource } from '@/platform/proof/ensureRandomSource';

// Private documents, such as those of a card application, are encrypted. Each has a key of its own, which the server encrypts with
// the public key of this app.

export interface KeyPair {
  /** In the service's format: PKCS #1 without an algorithm identifier, in Base64. */
  publicKeyBase64: string;
  resPrivateKey: Pki.rsa.PrivateKey;
}

interface StoredKeyPair {
  publicKeyBase64: string;
  privateKeyPem: string;
  /** Milliseconds. */
  expire: number;
}

const key = LocalStorageKey.KEY_RSA_KEYS_PAIR;
const keyLifetime = day;

/** Returns undefined if the stored keys have expired or can't be read. */
const readStored = async (): Promise<KeyPair | undefined> => {
  try {
    const stored = parseStored<Partial<StoredKeyPair>>(await secureStore.get(key));
    const { publicKeyBase64, privateKeyPem, expire = 0 } = stored ?? {};
    if (!publicKeyBase64 || !privateKeyPem || expire <= Date.now()) return undefined;
    const { pki } = await import('node-forge');
    return { publicKeyBase64, resPrivateKey: pki.privateKeyFromPem(privateKeyPem) };
  } catch {
    return undefined;
  }
};

const create = async (): Promise<KeyPair> => {
  const { asn1, pki, util } = await import('node-forge');
  // The service uses keys of 1024 bits.
  const keySize = { bits: 1024, e: 65_537 };
  // With a callback, the search for primes runs in slices, so that the page can render in between.
  const newKeyPair = await new Promise<Pki.rsa.KeyPair>((resolve, reject) =>
    pki.rsa.generateKeyPair(keySize, (error, pair) => (error ? reject(error) : resolve(pair))),
  );
  const publicKeyBase64 = util.encode64(
    asn1.toDer(pki.publicKeyToRSAPublicKey(newKeyPair.publicKey)).getBytes(),
  );
  const stored: StoredKeyPair = {
    publicKeyBase64,
    privateKeyPem: pki.privateKeyToPem(newKeyPair.privateKey),
    expire: Date.now() + keyLifetime,
  };
  // If the phone can't store the keys, they are used until the app is closed.
  await secureStore
    .set(key, JSON.stringify(stored))
    .catch((error: unknown) => Log.e('card', 'The key pair was not stored', error));
  return { publicKeyBase64, resPrivateKey: newKeyPair.privateKey };
};

/** Used until the app is closed, even if it has expired in storage. */
let sharedKeyPair: Promise<KeyPair> | undefined;

/** Returns the stored key pair of the app, or creates one. Parallel calls share one pair. */
export const generateKeyPair = (): Promise<KeyPair> => {
  if (sharedKeyPair) return sharedKeyPair;
  // Must come first: node-forge reads its source of random numbers when it is loaded.
  const keyPairPromise = ensureRandomSource()
    .then(readStored)
    .then((stored) => stored ?? create());
  sharedKeyPair = keyPairPromise;
  keyPairPromise.catch(() => {
    sharedKeyPair = undefined;
  });
  return keyPairPromise;
};
