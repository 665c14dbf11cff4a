import type { ProviderCredential } from '@/account/screens/external/ProviderCredential';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { WebViewPage } from '@/component/web/WebViewPage';
import { readTelegramResult } from './haveTgAuthResult';
import { telegramAddress } from './telegramAddress';

/** Signs the user in at Telegram, on a web page within the app. Undefined if the user closes it, or if settings are missing. */
export const requestTelegramCredential = (): Promise<ProviderCredential | undefined> =>
  new Promise((resolve) => {
    const telegram = telegramAddress();
    if (!telegram) {
      resolve(undefined);
      return;
    }
    // Called with each address that the page loads. Only the last one contains a result.
    const handleAddress = (address: string) => {
      const result = readTelegramResult(address, telegram.redirectUrl);
      if (!result) return;
      // Before closing the sheet, which would resolve to undefined.
      resolve(result);
      appSheet.dismissAll();
    };
    openSheet(
      <WebViewPage url={telegram.url} isIncognito onAddress={handleAddress} />,
      { scrollingHeight: '90%' },
      () => resolve(undefined),
    );
  });
