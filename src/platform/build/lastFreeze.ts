import { NativeModules, Platform } from 'react-native';

interface Freeze {
  rootReason: string;
  /** A number that is higher for later freezes. "0" if there was none. */
  timeStamp: string;
}

interface NativeUtils {
  getLatestANRRootReason?: () => Promise<Freeze>;
}

const noFreeze: Freeze = { rootReason: 'NO_ROOT_REASON', timeStamp: '0' };

/** Reason of the last time the app didn't respond. Android only, and only in builds with the native module. */
export const getLatestANRRootReason = async (): Promise<Freeze> => {
  const { getLatestANRRootReason: read }: NativeUtils = NativeModules.NativeUtils ?? {};
  return Platform.OS === 'android' && read ? await read() : noFreeze;
};
