import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';

type AppleWallet = Extract<PhoneWallet, { kind: 'apple' }>['service'];

const writeCredentials = async (wallet: AppleWallet) => {
  const refreshToken = accountInfo.read().userId && AccountManager.shared.getRefreshToken();
  if (!refreshToken) {
    await wallet.setCredentialsInGroupUserDefaults({});
    return;
  }
  const apiHost = getHostConfig();
  const token = JSON.stringify({ ...apiHost.commonParam, refreshToken, apiHost });
  const credentials = await wallet.getCredentials();
  // The user may have signed out in the meantime.
  if (AccountManager.shared.getRefreshToken() !== refreshToken) return;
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
  /** `null` until the first user is known. Guests are `undefined`. */
  let lastUserId: string | undefined | null = null;
  const onAccountChange = () => {
    const { isInitialized, userId } = accountInfo.read();
    if (!isInitialized || userId === lastUserId) return;
    lastUserId = userId;
    // Not critical: without credentials, cards can still be added from the app.
    writeCredentials(wallet).catch(() => undefined);
  };
  onAccountChange();
  return AppStore.subscribe(onAccountChange);
};
