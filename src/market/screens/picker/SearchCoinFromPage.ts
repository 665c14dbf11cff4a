import { stringEnum } from '@/network/stringEnum';

/** Pages that open a picker for pairs. */
export const SearchCoinFromPage = stringEnum(
  /** The page for trading futures. */
  'PREP',
  /** The form of a futures grid. */
  'BOT_FUTURE_GRID',
  /** The form of a hedge grid: a long and a short futures grid with shared margin. */
  'BOT_HEDGE_FUTURE_GRID',
  /** The form of a futures martingale. */
  'BOT_MARTINGALE',
  /** The form of a spot martingale. No page passes this value at present. */
  'BOT_SPOT_OTHER',
  /** The form of a futures grid that is paid by a bonus. */
  'BOT_BONUS_AI_SELECTOR',
);
export type SearchCoinFromPage = keyof typeof SearchCoinFromPage;
