import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { secureStore } from '@/base/store/secureStore';
import { Log } from '@/network/log/Log';
import { currentValueOf } from '@/network/store/currentValueOf';
import { parseStored } from '@/network/store/json';
import type { TokenRecord } from './TokenRecord';

interface StoredTokens {
  access: TokenRecord | null;
  refresh: TokenRecord | null;
  /** The user wants to be signed out when the app closes. */
  isForSession?: boolean;
}

const key = LocalStorageKey.KEY_ACCOUNT_TOKEN;
const noTokens: StoredTokens = { access: null, refresh: null };

/** Earlier versions stored the tokens unencrypted, among other settings. */
const migrateFromPlainStore = async () => {
  const unencryptedTokens = currentValueOf(LocalStorage.getObject<StoredTokens>(key));
  if (unencryptedTokens) await secureStore.set(key, JSON.stringify(unencryptedTokens));
  LocalStorage.removeItem(key);
};

const readStored = async () => ({ ...noTokens, ...parseStored<StoredTokens>(await secureStore.get(key)) });

/** Tokens of the signed-in user, cached in memory and persisted in the device's secure store. */
export class HMAccountTokenStorageImpl {
  private pendingWrite = Promise.resolve();

  constructor(private tokens = noTokens) {}

  /** Loads the stored tokens. If the store can't be read, the user is signed out. */
  static async getTokenStorage() {
    try {
      await migrateFromPlainStore();
      return new HMAccountTokenStorageImpl(await readStored());
    } catch (error) {
      Log.e('account', 'The tokens cannot be read', error);
      return new HMAccountTokenStorageImpl();
    }
  }

  get isForSession(): boolean {
    return this.tokens.isForSession === true;
  }
  /** Takes effect when the next token is stored. */
  set isForSession(isForSession: boolean) {
    this.tokens = { ...this.tokens, isForSession };
  }

  getToken(kind: string): TokenRecord | null {
    return kind === 'access' || kind === 'refresh' ? this.tokens[kind] : null;
  }

  /** Resolves when the tokens are written. Write errors are only logged: the user must then sign in after the next start. */
  setToken(kind: string, value: TokenRecord | null): Promise<void> {
    if (kind === 'access' || kind === 'refresh') this.tokens = { ...this.tokens, [kind]: value };
    // Both tokens are written together, so that the store never mixes the tokens of two users.
    // With `isForSession`, the store keeps them only until the app closes.
    this.pendingWrite = this.pendingWrite
      .then(() => secureStore.set(key, JSON.stringify(this.tokens), this.isForSession))
      .catch((error: unknown) => Log.e('account', 'The tokens cannot be stored', error));
    return this.pendingWrite;
  }

  /** Loads the tokens that another browser tab has stored, unless this tab writes newer ones meanwhile. */
  async loadFromOtherTab() {
    const { pendingWrite } = this;
    await pendingWrite;
    const stored = await readStored();
    if (this.pendingWrite !== pendingWrite) return;
    // Keep the refresh token's object: pending renewals compare it by identity.
    const isSameRefreshToken = stored.refresh?.token === this.tokens.refresh?.token;
    this.tokens = isSameRefreshToken ? { ...stored, refresh: this.tokens.refresh } : stored;
  }
}
