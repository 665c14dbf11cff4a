import type { PlainMessageId } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

const notOpen = 40_000_300;

/** Why the servers refuse a futures martingale, where only its kind knows the words for it. */
export const martingaleRefusal = (error: unknown): PlainMessageId | undefined => {
  if (!isRecord(error)) return undefined;
  if (Number(error.code) === notOpen) return 'bot.mtg.futures.check.error.not.open';
  return error.reason === 'V_TRADING_BOT_FIX_NUM_TOO_LARGER_TO_TAKE_LAST_ORDER'
    ? 'bot.mtg.futures.check.error.price.small.zero'
    : undefined;
};
