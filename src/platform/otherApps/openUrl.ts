import { Linking } from 'react-native';

/** Addresses that could run scripts or read local files. */
const isRejected = (url: string) => /^\s*(javascript|vbscript|data|file):/i.test(url);

/** Opens an address outside of the app. Rejects scripts and files. */
export const openUrl = async (url: string) => {
  if (isRejected(url)) throw new Error('This link is not safe to open');
  await Linking.openURL(url);
};

export const canOpenUrl = async (url: string): Promise<boolean> =>
  !isRejected(url) && Linking.canOpenURL(url);
