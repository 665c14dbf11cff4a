import { AccountManager } from '@/account/signedIn/AccountManager';
import { accountInfo } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { PhoneWallet } from '@/platform/otherApps/phoneWallet';

type AppleWallet = Extract<PhoneWallet, { kind: 'apple' }>['service'];

const write = async (wallet: AppleWallet) => {
  const refreshToken = accountInfo.read().userId && AccountManager.shared.getRefreshToken();
  if (!refreshToken) {
    await wallet.setCredentialsInGroupUserDefaults({});
    return;
  }
  const apiHost = getHostConfig();
  const token = JSON.stringify({ ...apiHost.commonParam, refreshToken, apiHost });
  const credentials = await wallet.getCredentials();
  // The user may have gone meanwhile.
  if (AccountManager.shared.getRefreshToken() !== refreshToken) return;
  await wallet.setCredentialsInGroupUserDefaults(
    Object.fromEntries(
      credentials.map((credential) => [credential.identifier, { ...credential, token }] as const),
    ),
  );
};

/** Lets Apple's wallet find the cards of whoever is signed in, and of nobody else. */
export const keepExtensionCredentials = (wallet: AppleWallet): (() => void) => {
  let last: string | undefined | null = null;
  const follow = () => {
    const { isInitialized, userId } = accountInfo.read();
    if (!isInitialized || userId === last) return;
    last = userId;
    // Without them the wallet offers no cards, and the app does.
    write(wallet).catch(() => undefined);
  };
  follow();
  return AppStore.subscribe(follow);
};
