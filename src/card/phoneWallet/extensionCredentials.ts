import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';

type AppleWallet = Extract<PhoneWallet, { kind: 'apple' }>['service'];

/** Undefined or empty for guests. */
const readRefreshToken = () => accountInfo.read().userId && AccountManager.shared.getRefreshToken();

const writeCredentials = async (wallet: AppleWallet, refreshToken?: string) => {
  if (!refreshToken) {
    await wallet.setCredentialsInGroupUserDefaults({});
    return;
  }
  const apiHost = getHostConfig();
  const token = JSON.stringify({ ...apiHost.commonParam, refreshToken, apiHost });
  // One for each card. The extension requests the card with the token that is stored below.
  const credentials = await wallet.getCredentials();
  // The user may have signed out in the meantime.
  if (readRefreshToken() !== refreshToken) return;
  await wallet.setCredentialsInGroupUserDefaults(
    Object.fromEntries(
      credentials.map((credential) => [credential.identifier, { ...credential, token }] as const),
    ),
  );
};

/**
 * Lets users add their cards from Apple's wallet while the app is closed: the app's wallet extension reads these credentials.
 * Returns a function that stops the updates.
 */
export const syncExtensionCredentials = (wallet: AppleWallet): (() => void) => {
  /** `null` until the first user is known. */
  let lastToken: string | undefined | null = null;
  const onAccountChange = () => {
    if (!accountInfo.read().isInitialized) return;
    // The same user can get another token, for example after a reset of the authenticator.
    const refreshToken = readRefreshToken();
    if (refreshToken === lastToken) return;
    lastToken = refreshToken;
    // Not critical: without credentials, cards can still be added from the app.
    writeCredentials(wallet, refreshToken).catch(() => undefined);
  };
  onAccountChange();
  return AppStore.subscribe(onAccountChange);
};
