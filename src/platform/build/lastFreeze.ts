import { NativeModules, Platform } from 'react-native';

interface Freeze {
  rootReason: string;
  timeStamp: string;
}

interface NativeUtils {
  getLatestANRRootReason?: () => Promise<Freeze>;
}

const none: Freeze = { rootReason: 'NO_ROOT_REASON', timeStamp: '0' };

/** Why the app last stood still. Only Android keeps a record, and only builds with the native part can read it. */
export const getLatestANRRootReason = async (): Promise<Freeze> => {
  const { getLatestANRRootReason: read }: NativeUtils = NativeModules.NativeUtils ?? {};
  return Platform.OS === 'android' && read ? await read() : none;
};
