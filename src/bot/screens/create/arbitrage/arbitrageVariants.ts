import { CM_FSAMinInvest, CM_FSASupportCoins, CM_FSASupportQuotes } from '@/bot/arbitrage/coinMargined';
import { type ArbitrageStart, queryMinInvest } from '@/bot/arbitrage/leastInvestment';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { kinds } from './kind';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

interface Variant {
  /** The perpetual against a spot pair, by its key in the catalogue. */
  perpetualOf: (spot: Pair) => string;
  /** The same as the request names it; nothing for pairs that can't have such a bot. */
  swapOf: (spot: Pair) => Pair | undefined;
  /** The perpetual is held with more than its margin. */
  hasLeverage: boolean;
  /** What is earned comes in the coin, and can be sold each day. */
  earnsCoin: boolean;
  /** The least investment, in the quote coin; empty while it isn't known. */
  leastOf: (start: ArbitrageStart) => string;
}

const usdtMargined: Variant = {
  perpetualOf: ({ base, quote }) => `${base}.PERP/${quote}`,
  swapOf: ({ base, quote }) => ({ base: `${base}.PERP`, quote }),
  hasLeverage: true,
  earnsCoin: false,
  leastOf: queryMinInvest,
};

const coinMargined: Variant = {
  perpetualOf: ({ base, quote }) => `${quote}.PERP/${base}`,
  swapOf: ({ base, quote }) => {
    const coin = CM_FSASupportCoins.find(({ spotCoin }) => spotCoin === base);
    const money = CM_FSASupportQuotes.find(({ spotCoin }) => spotCoin === quote);
    return coin && money && { base: coin.swapCoin, quote: money.swapCoin };
  },
  hasLeverage: false,
  earnsCoin: true,
  leastOf: ({ spot }) => String(CM_FSAMinInvest({ spotCoin: spot.base })),
};

const variants: Partial<Record<string, Variant>> = {
  fsa: usdtMargined,
  cm_fsa: coinMargined,
} satisfies Record<(typeof kinds)[number]['type'], Variant>;
export const variantOf = ({ type }: { type: string }): Variant => variants[type] ?? usdtMargined;
