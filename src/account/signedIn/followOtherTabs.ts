import type { HMAccount } from '@/account/client/HMAccount';
import { type AccountInfo, accountInfo } from '@/account/state/accountInfo';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { secureStore } from '@/base/store/secureStore';
import { type persistAccount, readAccount } from './storedAccount';
import type { createUserTokens } from './userTokens';

interface Account {
  hmAccount: HMAccount;
  userTokens: ReturnType<typeof createUserTokens>;
  storedAccount: ReturnType<typeof persistAccount>;
  /** Shows a stored account. */
  restore: (stored: AccountInfo) => void;
  onError: (error: unknown) => void;
}

/**
 * All tabs of a browser share the stored tokens and account. If the user signs in or out in another tab, this tab does the same.
 */
export const followOtherTabs = ({ hmAccount, userTokens, storedAccount, restore, onError }: Account) => {
  const syncWithOtherTab = async () => {
    const previousToken = userTokens.getRefreshToken();
    await hmAccount.tokenStorate.loadFromOtherTab();
    const currentToken = userTokens.getRefreshToken();
    const isSameToken = currentToken !== undefined && currentToken === previousToken;
    // The stored account may be missing, but the same user is still signed in.
    if (isSameToken && accountInfo.read().userId) return;
    const stored = currentToken ? await readAccount() : {};
    const { userId, isInitialized } = accountInfo.read();
    // At the start, `initAccountInfo` restores the account.
    if (!isInitialized) return;
    // Still the same user, for example after the other tab has renewed the tokens.
    if (stored.userId === userId) return;
    // Operations of the previous user compare this count, and don't apply their results any more.
    hmAccount.signInCount += 1;
    storedAccount.applyWithoutStoring(() => {
      if (userId) userTokens.forgetAccount({ areTokensKept: true });
      if (stored.userId) restore(stored);
    });
    if (!stored.userId) return;
    // The user has signed in elsewhere, so the sign-in pages of this tab close.
    const { returnFromSignIn } = await import('@/account/state/signPages');
    returnFromSignIn();
  };
  const watchedKeys = new Set<string>([LocalStorageKey.KEY_ACCOUNT_TOKEN, LocalStorageKey.KEY_ACCOUNT_INFO]);
  secureStore.onChangeElsewhere((name) => {
    if (watchedKeys.has(name)) syncWithOtherTab().catch(onError);
  });
};
