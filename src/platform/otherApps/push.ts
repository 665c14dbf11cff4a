import type { NotificationRequest, NotificationResponse } from 'expo-notifications';
import { keyValueStore } from '@/platform/store/keyValueStore';

/** Address of this device for push messages. */
export interface PushAddress {
  /** "ios" or "android". */
  type: string;
  token: string;
}

/** Requests the permission; the system asks the user only once. Undefined if the user has declined. */
export const getPushAddress = async (): Promise<PushAddress | undefined> => {
  const { requestPermissionsAsync, getDevicePushTokenAsync } = await import('expo-notifications');
  const { granted } = await requestPermissionsAsync();
  if (!granted) return undefined;
  const { type, data } = await getDevicePushTokenAsync();
  return { type, token: String(data) };
};

/** Unregisters this device from push messages. */
export const closePushAddress = async () => {
  const { unregisterForNotificationsAsync } = await import('expo-notifications');
  await unregisterForNotificationsAsync();
};

export interface Push {
  id: string;
  title: string;
  text?: string;
  /** Describes what to open on a tap. */
  data: Record<string, unknown>;
}

/** Data of a notification. On iPhones, `content.data` is the message's "body" field; without one, use the whole message. */
const dataOf = ({ content, trigger }: NotificationRequest): Push['data'] =>
  content.data ?? (trigger && 'payload' in trigger ? trigger.payload : undefined) ?? {};

/** Calls `show` for messages that arrive while the app is open, instead of the system's notification. */
export const onPushReceived = async (show: (push: Push) => void) => {
  const { addNotificationReceivedListener, setNotificationHandler } = await import('expo-notifications');
  // The default handler would show the system's notification, too.
  setNotificationHandler(null);
  addNotificationReceivedListener(({ request }) =>
    show({
      id: request.identifier,
      title: request.content.title ?? '',
      text: request.content.body ?? undefined,
      data: dataOf(request),
    }),
  );
};

/** Id of the last tapped notification. After a restart, Android can report the same tap a second time. */
const lastTappedKey = 'last_tapped_notice';

/** Calls `open` with the data of a tapped notification, including one that has started the app. */
export const onPushTapped = async (open: (data: Record<string, unknown>) => void) => {
  const {
    addNotificationResponseReceivedListener,
    clearLastNotificationResponse,
    getLastNotificationResponse,
  } = await import('expo-notifications');
  const handleTap = ({ notification: { request } }: NotificationResponse) => {
    clearLastNotificationResponse();
    if (keyValueStore.get(lastTappedKey) === request.identifier) return;
    keyValueStore.set(lastTappedKey, request.identifier);
    open(dataOf(request));
  };
  const initialResponse = getLastNotificationResponse();
  if (initialResponse) handleTap(initialResponse);
  addNotificationResponseReceivedListener(handleTap);
};
