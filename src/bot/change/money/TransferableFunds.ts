import type { Observable } from 'rxjs';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Fraction of an added investment that is used for a coin. */
export interface InvestmentPart {
  name: string;
  /** Between 0 and 1. */
  share: number;
}

/** How to add funds to a running bot, and to withdraw them. All amounts are in the quote coin. */
export interface TransferableFunds {
  /**
   * Funds that are moved, as the bot's service names them: the investment (`invest` for copy bots), additional margin, or earned
   * profit.
   */
  type: 'investment' | 'invest' | 'margin' | 'profit';
  /** Current investment. Undefined if unknown. */
  invested?: Numeric;
  /** Requests the maximum withdrawal, or undefined if unknown. Without this function, the user can try any amount. */
  requestMax?: () => Observable<string | undefined>;
  /** Requests the minimum for additions, if the server has one. */
  requestMin?: () => Observable<string | undefined>;
  /** The sheet moves funds only in the direction with which it opens. */
  hasFixedDirection?: boolean;
  /** Distribution of an added investment among several coins. */
  shares?: readonly InvestmentPart[];
  /** The bot buys coins with added funds at once, besides its regular purchases. */
  areSpentAtOnce?: boolean;
  /** Message after a withdrawal: the amount arrives later ("leaves"), or the bot has sold coins for it ("sold"). */
  withdrawalNote?: 'bot_money_leaves' | 'bot_money_sold';
}
