import { appSheet } from '@/component/sheet/appSheet';
import { WebViewPage } from '@/component/web/WebViewPage';

/** Opens an external page in the app, and returns the URL to which it redirects; `undefined` if the user closes it. */
export const openExternalPage = (url: string, callback: string): Promise<string | undefined> =>
  new Promise((resolve) => {
    const handleAddress = (address: string) => {
      if (!address.startsWith(callback)) return;
      resolve(address);
      appSheet.dismissAll();
    };
    appSheet.push({
      snapPoints: ['90%'],
      dismissCallBack: () => resolve(undefined),
      content: (
        <WebViewPage
          url={url}
          landing={callback}
          isIncognito
          onAddress={handleAddress}
          onClose={appSheet.dismissAll}
        />
      ),
    });
  });
