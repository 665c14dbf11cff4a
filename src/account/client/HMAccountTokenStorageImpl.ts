import { Log } from '@/network/log/Log';
import { parseStored } from '@/network/store/json';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { secureStore } from './secureStore';
import type { TokenRecord } from './TokenRecord';

interface StoredTokens {
  access: TokenRecord | null;
  refresh: TokenRecord | null;
}

const key = LocalStorageKey.KEY_ACCOUNT_TOKEN;
const none: StoredTokens = { access: null, refresh: null };

/** Earlier versions kept the tokens where other settings lie. */
const moveFromPlainStore = async (): Promise<StoredTokens | undefined> => {
  let plain: StoredTokens | undefined;
  LocalStorage.getObject<StoredTokens>(key).subscribe((stored) => {
    plain = stored;
  });
  if (plain) await secureStore.set(key, JSON.stringify(plain));
  LocalStorage.removeItem(key);
  return plain;
};

/** The signed-in user's tokens, which outlive the app in the phone's secure store. */
export class HMAccountTokenStorageImpl {
  private writing = Promise.resolve();

  constructor(private tokens = none) {}

  /** The tokens of the last run. With a store that can't be read, nobody is signed in. */
  static async getTokenStorage() {
    try {
      const stored = (await moveFromPlainStore()) ?? parseStored<StoredTokens>(await secureStore.get(key));
      return new HMAccountTokenStorageImpl({ ...none, ...stored });
    } catch (error) {
      Log.e('account', 'The tokens cannot be read', error);
      return new HMAccountTokenStorageImpl();
    }
  }

  getToken(kind: string): TokenRecord | null {
    return kind === 'access' || kind === 'refresh' ? this.tokens[kind] : null;
  }

  /** Ends when the tokens are written. A store that fails costs a sign-in after the next start, and nothing now. */
  setToken(kind: string, value: TokenRecord | null): Promise<void> {
    if (kind === 'access' || kind === 'refresh') this.tokens = { ...this.tokens, [kind]: value };
    // Both tokens of a change are written at once: the store never holds those of two users.
    this.writing = this.writing
      .then(() => secureStore.set(key, JSON.stringify(this.tokens)))
      .catch((error: unknown) => Log.e('account', 'The tokens cannot be stored', error));
    return this.writing;
  }
}
