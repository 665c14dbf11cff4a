import { firstValueFrom } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { toldByPushes } from '@/app/router/pages';
import { whenDeepLinksEnabled } from '@/base/route/outside';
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

/** Tells the exchange where the notices of whoever is signed in go. A guest's phone gets none. */
const tellAddress = async () => {
  const { userId } = accountInfo.read();
  if (!userId) {
    await closePushAddress();
    return;
  }
  const address = await getPushAddress();
  if (!address || accountInfo.read().userId !== userId) return;
  const data = { ...address, device_id: Constants.deviceId };
  await firstValueFrom(
    Network.post({ url: `${getHostConfig().reminderHost}/remind/device/`, data, authType: AuthType.Access }),
    { defaultValue: undefined },
  );
};

let hasFailed = false;

const follow = () => {
  hasFailed = false;
  void tellAddress().catch((error: unknown) => {
    hasFailed = true;
    Log.w('push', error);
  });
};

/** Notices outlive a sign-out on the phone: one for somebody else is none of this user's. */
const forUser = ({ to_user_id: reader }: Push['data'], act: () => void) =>
  whenDeepLinksEnabled(() => {
    if (!reader || String(reader) === accountInfo.read().userId) act();
  });

/** On Android, any other app can pretend that a notice was tapped: that does no more than a link. */
const openTapped = (data: Push['data']) => forUser(data, () => Commons.openPayload(data));
/** What reaches the app itself comes from the exchange. */
const openReceived = (data: Push['data']) => forUser(data, () => Commons.openPayload(data, toldByPushes));

const show = async ({ data, text, ...notice }: Push) => {
  const { showBanner } = await import('@/component/banner/showBanner');
  showBanner({ ...notice, type: 'push', content: text, onPress: () => openReceived(data) });
};

/** Notices reach the user whether the app is open or closed, and a tap on one opens what it is about. */
export const startPush = () => {
  whenDeepLinksEnabled(follow);
  userChange$.subscribe(follow);
  getTradeDependencyInstance().appState.subscribe((state) => {
    if (hasFailed && state === AppState.enterToForeground) follow();
  });
  return Promise.all([
    onPushReceived((push) => forUser(push.data, () => void show(push))),
    onPushTapped(openTapped),
  ]);
};
