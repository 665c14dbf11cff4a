import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { WebViewPage } from '@/component/web/WebViewPage';

/**
 * Opens an external page in the app, and returns the address to which it redirects, once that starts with `callbackUrl`. Returns
 * `undefined` if the user closes the page.
 */
export const openExternalPage = (url: string, callbackUrl: string): Promise<string | undefined> =>
  new Promise((resolve) => {
    const handleAddress = (address: string) => {
      if (!address.startsWith(callbackUrl)) return;
      resolve(address);
      appSheet.dismissAll();
    };
    openSheet(
      <WebViewPage
        url={url}
        // Reported to `onAddress`, but never opened.
        landing={callbackUrl}
        isIncognito
        onAddress={handleAddress}
        onClose={appSheet.dismissAll}
      />,
      { scrollingHeight: '90%' },
      // Has no effect after a redirect.
      () => resolve(undefined),
    );
  });
