// Describes how simulated bots that follow signals trade on a market.

import type { Bot } from '../../bots/bot';
import type { BotTrade } from '../../bots/history';
import type { Money } from '../../money';

export interface SignalTrader {
  /** Buys for an amount of the quote coin. Undefined if the amount is too small. `leverage`: value relative to the margin. */
  buy: (spending: Money) => { purchase: BotTrade; leverage: Money } | undefined;
  /** Closes the position that a purchase has opened. `isLast` is set when the bot ends. Undefined if nothing was open. */
  close: (purchase: BotTrade, options: { isLast: boolean }) => { trade: BotTrade; profit: Money } | undefined;
  /** Ends the bot when its total profit or loss reaches the limits of the request. */
  watchStops: () => void;
  /** Profit of the open position that is not part of the bot's balances. */
  uncreditedProfit: () => Money;
  /** Call this when the bot ends. */
  stopListening: () => void;
  /** Fields of the bot's record that depend on the market. */
  record: () => object;
  /** Fields of the traded coin in the record. */
  coinRecord: () => object;
  actions?: Bot['actions'];
  lists?: Bot['lists'];
}
