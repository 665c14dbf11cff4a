import { AppState, Linking } from 'react-native';
import { openUrl } from '@/platform/otherApps/openUrl';
import { isAddressOf } from './isAddressOf';

/** Milliseconds to wait for the address after the user has returned to the app. */
const waitLimit = 3000;

/**
 * Opens a provider's page in the browser. Resolves to the address with which it redirects to `redirectUrl`, or to undefined if the
 * user returns without one.
 */
export const openAuthPage = (url: string, redirectUrl: string): Promise<string | undefined> =>
  new Promise((resolve, reject) => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const finish = (address?: string) => {
      clearTimeout(timer);
      for (const listener of listeners) listener.remove();
      resolve(address);
    };
    const listeners = [
      Linking.addEventListener('url', ({ url: address }) => {
        if (isAddressOf(address, redirectUrl)) finish(address);
      }),
      AppState.addEventListener('change', (state) => {
        clearTimeout(timer);
        if (state === 'active') timer = setTimeout(finish, waitLimit);
      }),
    ];
    openUrl(url).catch((error: unknown) => {
      // Only the first outcome of a promise counts.
      reject(error);
      finish();
    });
  });
