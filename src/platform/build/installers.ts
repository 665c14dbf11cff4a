import { NativeModules, Platform } from 'react-native';

interface NativeUtils {
  cleanupOldApkFiles?: (keptChecksum: string) => Promise<void>;
}

/** Deletes installation files of previous updates, except the one with this checksum: all of them if it is empty. Android only. */
export const cleanupOldApkFiles = (checksum: string) => {
  const { cleanupOldApkFiles: cleanUp }: NativeUtils = NativeModules.NativeUtils ?? {};
  // The checksum is part of a file name, so reject anything else.
  const validChecksum = /^[\da-f]*$/i.test(checksum) ? checksum : '';
  if (Platform.OS === 'android') void cleanUp?.(validChecksum).catch(() => undefined);
};
