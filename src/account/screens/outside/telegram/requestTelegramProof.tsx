import type { ProviderCredential } from '@/account/screens/outside/ProviderCredential';
import { appSheet } from '@/component/sheet/appSheet';
import { WebViewPage } from '@/component/web/WebViewPage';
import { readTelegramResult } from './haveTgAuthResult';
import { telegramAddress } from './telegramAddress';

/** Has the user sign in at Telegram, on a web page in the app; gives nothing when they close it. */
export const requestTelegramProof = (): Promise<ProviderCredential | undefined> =>
  new Promise((resolve) => {
    const telegram = telegramAddress();
    if (!telegram) {
      resolve(undefined);
      return;
    }
    const hear = (address: string) => {
      const result = readTelegramResult(address, telegram.returnsTo);
      if (!result) return;
      resolve(result);
      appSheet.dismissAll();
    };
    appSheet.push({
      snapPoints: ['90%'],
      dismissCallBack: () => resolve(undefined),
      content: <WebViewPage url={telegram.url} isForgotten onAddress={hear} />,
    });
  });
