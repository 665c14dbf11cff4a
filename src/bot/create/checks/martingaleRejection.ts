import type { PlainMessageId } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

/** The server creates no futures martingales at present. */
const notOpenCode = 40_000_300;

/** Text id for rejections that only futures martingales have. Undefined for all others. */
export const martingaleRejection = (error: unknown): PlainMessageId | undefined => {
  if (!isRecord(error)) return undefined;
  if (Number(error.code) === notOpenCode) return 'bot.mtg.futures.check.error.not.open';
  // The price of the last safety order would be below 0.
  return error.reason === 'V_TRADING_BOT_FIX_NUM_TOO_LARGER_TO_TAKE_LAST_ORDER'
    ? 'bot.mtg.futures.check.error.price.small.zero'
    : undefined;
};
