import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { WebViewPage } from '@/component/web/WebViewPage';

/** Opens an external page in the app, and returns the URL to which it redirects; `undefined` if the user closes it. */
export const openExternalPage = (url: string, callback: string): Promise<string | undefined> =>
  new Promise((resolve) => {
    const handleAddress = (address: string) => {
      if (!address.startsWith(callback)) return;
      resolve(address);
      appSheet.dismissAll();
    };
    openSheet(
      <WebViewPage
        url={url}
        landing={callback}
        isIncognito
        onAddress={handleAddress}
        onClose={appSheet.dismissAll}
      />,
      { scrollingHeight: '90%' },
      () => resolve(undefined),
    );
  });
