import type { pki as Pki } from 'node-forge';
import { secureStore } from '@/account/client/secureStore';
import { day } from '@/network/clock/spans';
import { Log } from '@/network/log/Log';
import { parseStored } from '@/network/store/json';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { ensureRandomSource } from '@/platform/proof/ensureRandomSource';

export interface KeyPair {
  /** As the service takes it: PKCS #1, without the name of an algorithm, in Base64. */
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
const validFor = day;

/** A pair that can't be read any more is as good as none. */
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
  // With a callback the search for primes is done in slices, between which the page can be drawn.
  const made = await new Promise<Pki.rsa.KeyPair>((resolve, reject) =>
    pki.rsa.generateKeyPair({ bits: 1024, e: 65_537 }, (error, pair) =>
      error ? reject(error) : resolve(pair),
    ),
  );
  const publicKeyBase64 = util.encode64(asn1.toDer(pki.publicKeyToRSAPublicKey(made.publicKey)).getBytes());
  const stored: StoredKeyPair = {
    publicKeyBase64,
    privateKeyPem: pki.privateKeyToPem(made.privateKey),
    expire: Date.now() + validFor,
  };
  // Where the phone can't store the keys, they serve until the app is closed.
  await secureStore
    .set(key, JSON.stringify(stored))
    .catch((error: unknown) => Log.e('card', 'No key kept', error));
  return { publicKeyBase64, resPrivateKey: made.privateKey };
};

let task: Promise<KeyPair> | undefined;

/** The app's own keys, by which the service hands out those of single files. All who ask share one pair. */
export const generateKeyPair = (): Promise<KeyPair> => {
  if (task) return task;
  // Before anything that takes its random numbers from there is loaded.
  const started = ensureRandomSource()
    .then(readStored)
    .then((stored) => stored ?? create());
  task = started;
  started.catch(() => {
    task = undefined;
  });
  return started;
};
