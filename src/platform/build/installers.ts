import { NativeModules, Platform } from 'react-native';

interface NativeUtils {
  cleanupOldApkFiles?: (keptChecksum: string) => Promise<void>;
}

/** Deletes installation files of earlier updates, but for the one of the checksum. Only Android has any. */
export const cleanupOldApkFiles = (checksum: string) => {
  const { cleanupOldApkFiles: cleanUp }: NativeUtils = NativeModules.NativeUtils ?? {};
  // The checksum names a file.
  const kept = /^[\da-f]*$/i.test(checksum) ? checksum : '';
  if (Platform.OS === 'android') void cleanUp?.(kept).catch(() => undefined);
};
