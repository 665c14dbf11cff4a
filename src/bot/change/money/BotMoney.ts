import type { Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Which part of what is added goes into a coin. */
export interface CoinShare {
  name: string;
  /** From 0 to 1. */
  share: number;
}

/** How the money of a kind of bot moves while it runs, always in its quote coin. */
export interface BotMoney {
  /** What the bot's service calls that which moves. */
  type: 'investment' | 'invest' | 'margin' | 'profit';
  /** What the user has put in and not taken out; nothing where that isn't told. */
  invested?: Numeric;
  /** The most that can leave, as the servers count it. Without it only the refusal of too much tells that. */
  askMost?: () => Observable<string | undefined>;
  /** The least that can be added, where the servers name one. */
  askLeast?: () => Observable<string | undefined>;
  /** It only comes out with the bot's end, or as profit. */
  isOneWay?: boolean;
  /** How it divides what is added, where it trades several coins. */
  shares?: readonly CoinShare[];
  /** What becomes of money that is added, where the bot does more than to go on with it. */
  addNote?: PlainMessageId;
  /** What the user is told of money that has left, where the bot has to trade for it first. */
  takenNote?: 'bot_money_leaves' | 'bot_money_sold';
}
