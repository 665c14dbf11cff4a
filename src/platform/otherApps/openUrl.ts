import { Linking } from 'react-native';

/** Addresses that would run as a script or read files here. */
const isRefused = (url: string) => /^\s*(javascript|vbscript|data|file):/i.test(url);

/** Opens an address outside the app; a script is never run. */
export const openUrl = async (url: string) => {
  if (isRefused(url)) throw new Error('This link is not safe to open');
  await Linking.openURL(url);
};

export const canOpenUrl = async (url: string): Promise<boolean> => !isRefused(url) && Linking.canOpenURL(url);
