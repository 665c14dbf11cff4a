import { stringEnum } from '@/network/stringEnum';

/** Pages that open a picker. */
export const SearchCoinFromPage = stringEnum(
  /** The page for trading futures. */
  'PREP',
  'BOT_FUTURE_GRID',
  'BOT_HEDGE_FUTURE_GRID',
  'BOT_MARTINGALE',
  /** The form of a new martingale bot, opened from the bot sheet. */
  'BOT_SPOT_OTHER',
  /** The form of a futures grid that is paid by a bonus. */
  'BOT_BONUS_AI_SELECTOR',
);
export type SearchCoinFromPage = keyof typeof SearchCoinFromPage;
