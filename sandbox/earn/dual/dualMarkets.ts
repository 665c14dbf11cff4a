// Lists the coins of simulated dual investments.

import { type Money, money } from '../../exchange/money';

/** A coin that dual investments can exchange for another. */
export interface DualMarket {
  base: string;
  /** Currency of the index price. For all stablecoins, this is the dollar, which is not a coin. */
  quote: string;
  /** The coin for which `base` is exchanged. */
  currency: string;
}

const indexDollar = 'USDXO';
export const dualMarkets: readonly DualMarket[] = [
  ...['BTC', 'ETH', 'SOL'].map((base) => ({ base, quote: indexDollar, currency: 'USDT' })),
  ...['BTC', 'ETH'].map((base) => ({ base, quote: indexDollar, currency: 'USDC' })),
  { base: 'ETH', quote: 'BTC', currency: 'BTC' },
];

/** Quote coin of the spot pair with the price. */
export const spotQuoteOf = ({ quote }: DualMarket) => (quote === indexDollar ? 'USDT' : quote);

/** Decimals of invested and paid amounts. */
export const decimalsOf = (coin: string) => (coin.startsWith('USD') ? 4 : 8);

const limits: Record<string, [least: string, most: string]> = {
  BTC: ['0.0005', '2'],
  ETH: ['0.01', '40'],
  SOL: ['0.1', '1000'],
};
/** Minimum and maximum amount of one investment, in the invested coin. Stablecoins aren't in the list above. */
export const limitsOf = (coin: string): { least: Money; most: Money } => {
  const [least, most] = limits[coin] ?? ['20', '50000'];
  return { least: money(least), most: money(most) };
};
