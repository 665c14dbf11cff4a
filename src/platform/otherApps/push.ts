import type { NotificationRequest, NotificationResponse } from 'expo-notifications';
import { keyValueStore } from '@/platform/store/keyValueStore';

/** The address by which the exchange's notices reach this phone. */
export interface PushAddress {
  /** "ios" or "android": whose service carries them. */
  type: string;
  token: string;
}

/** Asks once for the permission. Nothing where the user has refused. */
export const getPushAddress = async (): Promise<PushAddress | undefined> => {
  const { requestPermissionsAsync, getDevicePushTokenAsync } = await import('expo-notifications');
  const { granted } = await requestPermissionsAsync();
  if (!granted) return undefined;
  const { type, data } = await getDevicePushTokenAsync();
  return { type, token: String(data) };
};

/** From now on no notice reaches this phone. */
export const closePushAddress = async () => {
  const { unregisterForNotificationsAsync } = await import('expo-notifications');
  await unregisterForNotificationsAsync();
};

export interface Push {
  id: string;
  title: string;
  text?: string;
  /** What it asks of the app once it is tapped. */
  data: Record<string, unknown>;
}

/** What a notice carries. On iPhones, content has only what lies under "body": the trigger has all. */
const dataOf = ({ content, trigger }: NotificationRequest): Push['data'] =>
  content.data ?? (trigger && 'payload' in trigger ? trigger.payload : undefined) ?? {};

/** Tells of notices that come while the app is open: then the phone itself shows none. */
export const onPushReceived = async (show: (push: Push) => void) => {
  const { addNotificationReceivedListener } = await import('expo-notifications');
  addNotificationReceivedListener(({ request }) =>
    show({
      id: request.identifier,
      title: request.content.title ?? '',
      text: request.content.body ?? undefined,
      data: dataOf(request),
    }),
  );
};

/** The notice that was tapped last. Android tells the tap that has started the app again whenever that starts anew. */
const lastTappedKey = 'last_tapped_notice';

/** Tells what a notice carries once the user has tapped it, also when that tap has started the app. */
export const onPushTapped = async (open: (data: Record<string, unknown>) => void) => {
  const {
    addNotificationResponseReceivedListener,
    clearLastNotificationResponse,
    getLastNotificationResponse,
  } = await import('expo-notifications');
  const tell = ({ notification: { request } }: NotificationResponse) => {
    clearLastNotificationResponse();
    if (keyValueStore.get(lastTappedKey) === request.identifier) return;
    keyValueStore.set(lastTappedKey, request.identifier);
    open(dataOf(request));
  };
  const first = getLastNotificationResponse();
  if (first) tell(first);
  addNotificationResponseReceivedListener(tell);
};
