import type { ProviderCredential } from '@/account/screens/external/ProviderCredential';
import { openAuthPage } from '@/account/views/openAuthPage';
import { $st } from '@/base/texts/translate';
import { readTelegramResult } from './haveTgAuthResult';
import { telegramAddress } from './telegramAddress';

/**
 * Signs the user in at Telegram, in a separate window, as the address of an embedded page can't be read. Undefined if the user
 * closes the window, or if the settings for Telegram are missing.
 */
export const requestTelegramCredential = async (): Promise<ProviderCredential | undefined> => {
  const telegram = telegramAddress();
  const address = telegram && (await openAuthPage(telegram.url, telegram.redirectUrl));
  if (!address) return undefined;
  const result = readTelegramResult(address, telegram.redirectUrl);
  if (!result) throw $st('third_sign_failed');
  return result;
};
