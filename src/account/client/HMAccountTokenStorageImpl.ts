import { Log } from '@/network/log/Log';
import { currentValueOf } from '@/network/store/currentValueOf';
import { parseStored } from '@/network/store/json';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { secureStore } from './secureStore';
import type { TokenRecord } from './TokenRecord';

interface StoredTokens {
  access: TokenRecord | null;
  refresh: TokenRecord | null;
  /** The user wants to be signed out when the app is closed. */
  isForSession?: boolean;
}

const key = LocalStorageKey.KEY_ACCOUNT_TOKEN;
const none: StoredTokens = { access: null, refresh: null };

/** Earlier versions kept the tokens where other settings lie. */
const moveFromPlainStore = async () => {
  const plain = currentValueOf(LocalStorage.getObject<StoredTokens>(key));
  if (plain) await secureStore.set(key, JSON.stringify(plain));
  LocalStorage.removeItem(key);
};

const readStored = async () => ({ ...none, ...parseStored<StoredTokens>(await secureStore.get(key)) });

/** The signed-in user's tokens, which outlive the app in the phone's secure store. */
export class HMAccountTokenStorageImpl {
  private writing = Promise.resolve();

  constructor(private tokens = none) {}

  /** The tokens of the last run. With a store that can't be read, nobody is signed in. */
  static async getTokenStorage() {
    try {
      await moveFromPlainStore();
      return new HMAccountTokenStorageImpl(await readStored());
    } catch (error) {
      Log.e('account', 'The tokens cannot be read', error);
      return new HMAccountTokenStorageImpl();
    }
  }

  get isForSession(): boolean {
    return this.tokens.isForSession === true;
  }
  /** Counts from the next token on. */
  set isForSession(isForSession: boolean) {
    this.tokens = { ...this.tokens, isForSession };
  }

  getToken(kind: string): TokenRecord | null {
    return kind === 'access' || kind === 'refresh' ? this.tokens[kind] : null;
  }

  /** Ends when the tokens are written. A store that fails costs a sign-in after the next start, and nothing now. */
  setToken(kind: string, value: TokenRecord | null): Promise<void> {
    if (kind === 'access' || kind === 'refresh') this.tokens = { ...this.tokens, [kind]: value };
    // Both tokens of a change are written at once: the store never holds those of two users.
    this.writing = this.writing
      .then(() => secureStore.set(key, JSON.stringify(this.tokens), this.isForSession))
      .catch((error: unknown) => Log.e('account', 'The tokens cannot be stored', error));
    return this.writing;
  }

  /** Takes over what another tab of the browser has written. What is written here meanwhile is newer. */
  async takeOver() {
    const { writing } = this;
    await writing;
    const stored = await readStored();
    if (this.writing !== writing) return;
    // A renewal that is on its way goes by the refresh token's own record.
    const isSame = stored.refresh?.token === this.tokens.refresh?.token;
    this.tokens = isSame ? { ...stored, refresh: this.tokens.refresh } : stored;
  }
}
