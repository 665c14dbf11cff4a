import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

// Before the user closes a bot, the app shows what will be paid out. `remainingFunds.ts` lists the calculation for each type of bot.

/** Prices and fee rates for calculating a payout. `NaN` if unknown. */
export interface Rates {
  /** Of the traded pair. */
  price: number;
  /** Dollar price of the quote coin. */
  dollarPrice: number;
  /** Fee rates of the spot and futures markets, as fractions of the traded value. The orders of bots pay the maker's rate. */
  spotFee: number;
  /** Rate that pending orders reserve, as they can trade immediately. */
  spotTakerFee: number;
  futuresFee: number;
  /** Margin that was added to an arbitrage. Only displayed, as the payout includes it anyway. Undefined while loading. */
  addedMargin?: number;
  /** Ids of bots that are paid for by a bonus. Only used for groups, whose record omits it. Undefined while loading. */
  bonusBotIds?: readonly (string | undefined)[];
}

/** An amount of a coin; `NaN` if unknown. */
export interface PayoutAmount {
  coin: string;
  amount: number;
}

/** A bot never pays out a negative amount. */
export const payoutOf = (coin: string, amount: number): PayoutAmount => ({
  coin,
  amount: Math.max(0, amount),
});

export interface ExpectedPayout {
  /** Payout by coin. Empty in prop trading, for trial funds, and if the split between the coins is unknown. */
  sums: readonly PayoutAmount[];
  /** Fees for selling and closing, in the quote coin. */
  fee: number;
}

/** What a bot has after closing its positions. The payout is calculated from it. */
export interface RemainingFunds {
  quote: number;
  /** Amount of the base coin. */
  base?: number;
  /** Value of further coins, in the quote coin. */
  coinsValue?: number;
  /** Amounts of these coins. */
  coinBalances?: readonly PayoutAmount[];
  /** Fee for closing the positions, already deducted from the amounts. */
  fee?: number;
}

export interface Calculation {
  /** Undefined if only the server can calculate it. */
  remainingFunds: ((bot: ExchangeOrder, rates: Rates) => RemainingFunds | undefined) | undefined;
  /** Coins are always paid out without selling them. */
  keepsCoins: boolean;
}

/** Defines the calculation for one type of bot. */
export const calculation = <Bot extends ExchangeOrder>(
  remainingFunds: ((bot: Bot, rates: Rates) => RemainingFunds | undefined) | undefined,
  { keepsCoins = false } = {},
) => ({ remainingFunds, keepsCoins });
