import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { pushMessageParams } from '@/app/router/pages';
import { whenDeepLinksEnabled } from '@/base/route/deepLinks';
import { Commons } from '@/component/link/Commons';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { Log } from '@/network/log/Log';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { Constants } from '@/platform/build/constants';
import {
  closePushAddress,
  getPushAddress,
  onPushReceived,
  onPushTapped,
  type Push,
} from '@/platform/otherApps/push';

/** Registers the device for push messages of the signed-in user. Guests receive none. */
const registerDevice = async () => {
  const { userId } = accountInfo.read();
  if (!userId) {
    await closePushAddress();
    return;
  }
  const address = await getPushAddress();
  // The user can have changed while the system asked for the permission.
  if (!address || accountInfo.read().userId !== userId) return;
  const data = { ...address, device_id: Constants.deviceId };
  await firstValueFrom(
    Network.post({ url: `${getHostConfig().reminderHost}/remind/device/`, data, authType: AuthType.Access }),
    { defaultValue: undefined },
  );
};

let hasFailed = false;

const updateRegistration = () => {
  hasFailed = false;
  void registerDevice().catch((error: unknown) => {
    hasFailed = true;
    Log.w('push', error);
  });
};

/** Push messages remain on the device after a sign-out. Ignores those for other users. */
const forUser = ({ to_user_id: recipientId }: Push['data'], act: () => void) =>
  whenDeepLinksEnabled(() => {
    if (!recipientId || String(recipientId) === accountInfo.read().userId) act();
  });

/** On Android, other apps can forge a tap on a notification: allow only what deep links can do. */
const openTapped = (data: Push['data']) => forUser(data, () => Commons.openPayload(data));
/** Messages received by the app itself come from the exchange, and may set additional parameters. */
const openReceived = (data: Push['data']) =>
  forUser(data, () => Commons.openPayload(data, pushMessageParams));

const show = async ({ data, text, ...notice }: Push) => {
  const { showBanner } = await import('@/component/banner/showBanner');
  showBanner({ ...notice, type: 'push', content: text, onPress: () => openReceived(data) });
};

/** Shows push messages while the app is open, and opens the page of a tapped one. */
export const startPush = () => {
  // Deep links are enabled once the account is loaded.
  whenDeepLinksEnabled(updateRegistration);
  userChange$.subscribe(updateRegistration);
  getTradeDependencyInstance().appState.subscribe((state) => {
    if (hasFailed && state === AppState.enterToForeground) updateRegistration();
  });
  return Promise.all([
    onPushReceived((push) => forUser(push.data, () => void show(push))),
    onPushTapped(openTapped),
  ]);
};
