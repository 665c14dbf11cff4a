import { appSheet } from '@/component/sheet/appSheet';
import { WebViewPage } from '@/component/web/WebViewPage';

/** Shows a network's page in the app, and gives the address with which it leads back; nothing when the user closes it. */
export const askOutside = (url: string, callback: string): Promise<string | undefined> =>
  new Promise((resolve) => {
    const hear = (address: string) => {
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
          isForgotten
          onAddress={hear}
          onClose={appSheet.dismissAll}
        />
      ),
    });
  });
