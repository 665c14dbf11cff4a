import { type Money, money } from '../../exchange/money';

/** A coin, and the one that is put in or comes back for it. */
export interface DualMarket {
  base: string;
  /** What the index is priced in, and no coin for dollars: whichever coin stands for them. */
  quote: string;
  currency: string;
}

const dollars = 'USDXO';
export const dualMarkets: readonly DualMarket[] = [
  ...['BTC', 'ETH', 'SOL'].map((base) => ({ base, quote: dollars, currency: 'USDT' })),
  ...['BTC', 'ETH'].map((base) => ({ base, quote: dollars, currency: 'USDC' })),
  { base: 'ETH', quote: 'BTC', currency: 'BTC' },
];

/** Under which quote the spot market has its price. */
export const spotQuoteOf = ({ quote }: DualMarket) => (quote === dollars ? 'USDT' : quote);

/** How many decimals amounts of a coin have when they are put in and paid. */
export const decimalsOf = (coin: string) => (coin.startsWith('USD') ? 4 : 8);

const limits: Record<string, [least: string, most: string]> = {
  BTC: ['0.0005', '2'],
  ETH: ['0.01', '40'],
  SOL: ['0.1', '1000'],
};
/** How much of a coin one investment takes. */
export const limitsOf = (coin: string): { least: Money; most: Money } => {
  const [least, most] = limits[coin] ?? ['20', '50000'];
  return { least: money(least), most: money(most) };
};
