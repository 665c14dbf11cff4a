import type { ProviderCredential } from '@/account/screens/outside/ProviderCredential';
import { openAuthPage } from '@/account/views/openAuthPage';
import { $st } from '@/base/texts/translate';
import { readTelegramResult } from './haveTgAuthResult';
import { telegramAddress } from './telegramAddress';

/** Has the user sign in at Telegram, in a window of its own: a page inside ours could not tell where it has got to. */
export const requestTelegramProof = async (): Promise<ProviderCredential | undefined> => {
  const telegram = telegramAddress();
  const address = telegram && (await openAuthPage(telegram.url, telegram.returnsTo));
  if (!address) return undefined;
  const result = readTelegramResult(address, telegram.returnsTo);
  if (!result) throw $st('third_sign_failed');
  return result;
};
