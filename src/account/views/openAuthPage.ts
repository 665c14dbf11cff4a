import { AppState, Linking } from 'react-native';
import { openUrl } from '@/platform/otherApps/openUrl';
import { isAddressOf } from './isAddressOf';

/** How long the address may take to reach the app after the app itself is back. */
const waitLimit = 3000;

/**
 * Opens a provider's page in the phone's browser, and gives the address with which it comes back to the app: a link to
 * `returnsTo`. Gives nothing when the user comes back without one.
 */
export const openAuthPage = (url: string, returnsTo: string): Promise<string | undefined> =>
  new Promise((resolve, reject) => {
    let waiting: ReturnType<typeof setTimeout> | undefined;
    const end = (address?: string) => {
      clearTimeout(waiting);
      for (const listening of listenings) listening.remove();
      resolve(address);
    };
    const listenings = [
      Linking.addEventListener('url', ({ url: address }) => {
        if (isAddressOf(address, returnsTo)) end(address);
      }),
      AppState.addEventListener('change', (state) => {
        clearTimeout(waiting);
        if (state === 'active') waiting = setTimeout(end, waitLimit);
      }),
    ];
    openUrl(url).catch((error: unknown) => {
      end();
      reject(error);
    });
  });
