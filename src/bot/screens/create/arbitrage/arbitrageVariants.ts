import { CM_FSAMinInvest, CM_FSASupportCoins, CM_FSASupportQuotes } from '@/bot/arbitrage/coinMargined';
import { type ArbitrageStart, queryMinInvest } from '@/bot/arbitrage/minInvestment';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { kinds } from './kind';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** An arbitrage buys a coin in the spot market and shorts its perpetual, to earn the funding fees. */
export interface Variant {
  /** Key of the perpetual in the market catalogue. */
  perpetualOf: (spot: Pair) => string;
  /** Pair of the perpetual in the request. Undefined if it isn't supported. */
  swapOf: (spot: Pair) => Pair | undefined;
  /** The perpetual is held with leverage. */
  hasLeverage: boolean;
  /** Funding fees are paid in the coin, and can be sold daily. */
  earnsCoin: boolean;
  /** Minimum investment in the quote coin; empty while loading. */
  minInvestmentOf: (start: ArbitrageStart) => string;
}

const usdtMargined: Variant = {
  perpetualOf: ({ base, quote }) => `${base}.PERP/${quote}`,
  swapOf: ({ base, quote }) => ({ base: `${base}.PERP`, quote }),
  hasLeverage: true,
  earnsCoin: false,
  minInvestmentOf: queryMinInvest,
};

const coinMargined: Variant = {
  // The catalogue lists coin-margined pairs inverted.
  perpetualOf: ({ base, quote }) => `${quote}.PERP/${base}`,
  swapOf: ({ base, quote }) => {
    const coin = CM_FSASupportCoins.find(({ spotCoin }) => spotCoin === base);
    const quoteCoin = CM_FSASupportQuotes.find(({ spotCoin }) => spotCoin === quote);
    return coin && quoteCoin && { base: coin.swapCoin, quote: quoteCoin.swapCoin };
  },
  hasLeverage: false,
  earnsCoin: true,
  minInvestmentOf: ({ spot }) => String(CM_FSAMinInvest({ spotCoin: spot.base })),
};

const variants: Partial<Record<string, Variant>> = {
  fsa: usdtMargined,
  cm_fsa: coinMargined,
} satisfies Record<(typeof kinds)[number]['type'], Variant>;
export const variantOf = ({ type }: { type: string }): Variant => variants[type] ?? usdtMargined;
