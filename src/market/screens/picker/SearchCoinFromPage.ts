import { named } from '@/network/named';

/** Who opened the choice of a pair. */
export const SearchCoinFromPage = named(
  /** The futures trade page. */
  'PREP',
  'BOT_FUTURE_GRID',
  'BOT_HEDGE_FUTURE_GRID',
  'BOT_MARTINGALE',
  /** The creation of a martingale bot, entered from the bot sheet. */
  'BOT_SPOT_OTHER',
  'BOT_BONUS_AI_SELECTOR',
);
export type SearchCoinFromPage = keyof typeof SearchCoinFromPage;
