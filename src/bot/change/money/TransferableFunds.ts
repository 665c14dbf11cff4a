import type { Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Fraction of an added investment that is used for a coin. */
export interface CoinShare {
  name: string;
  /** Between 0 and 1. */
  share: number;
}

/** How to add funds to a running bot, and to withdraw them. All amounts are in the quote coin. */
export interface TransferableFunds {
  /** Name of the funds in the bot's service. Copy bots call their investment `invest`. */
  type: 'investment' | 'invest' | 'margin' | 'profit';
  /** Current investment. Undefined if unknown. */
  invested?: Numeric;
  /** Requests the maximum withdrawal. If undefined, only a rejection shows that an amount is too high. */
  requestMax?: () => Observable<string | undefined>;
  /** Requests the minimum for additions, if the server has one. */
  requestMin?: () => Observable<string | undefined>;
  /** Can't be withdrawn while the bot runs, or can't be added. */
  isOneWay?: boolean;
  /** Distribution of an added investment among several coins. */
  shares?: readonly CoinShare[];
  /** Explains what the bot does with added funds, if it doesn't just continue. */
  addNote?: PlainMessageId;
  /** Message after a withdrawal for which the bot has to trade first. */
  takenNote?: 'bot_money_leaves' | 'bot_money_sold';
}
