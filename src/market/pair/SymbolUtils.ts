import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { GridFuturesMode } from './GridFuturesMode';

type TaggedPair = Pick<ExchangeSymbol, 'tags'>;
type PairWithOptions = Pick<ExchangeSymbol, 'options'>;

const isMemeSymbol = ({ tags = [] }: TaggedPair): boolean =>
  tags.includes(ExchangeSymbolTags.SNAR_LOW) || tags.includes(ExchangeSymbolTags.SNAR_LOW_TOPIC_VORTAN);

const isFuturesCMSymbol = ({ options }: PairWithOptions): boolean =>
  options?.futuresMode === GridFuturesMode.coin_m;

export const SymbolUtils = {
  isMemeSymbol,
  /** Whether the traded coin itself is the margin, as in "USDT.PERP/BTC". False for "ETH.PERP/BTC", although BTC is its margin. */
  isFuturesCMSymbol,

  /** The traded coin: BTC for its perpetuals, and for its leveraged tokens BTC3M and BTC3P. */
  getCurrencyBase: ({
    base,
    quote,
    isLeverage,
    options,
  }: Pick<ExchangeSymbol, 'base' | 'quote' | 'isLeverage' | 'options'>): string => {
    // Coin-margined pairs are written the other way round: "USDT.PERP/BTC".
    if (isFuturesCMSymbol({ options })) return quote;
    const coin = base.split('.')[0] ?? '';
    return isLeverage ? coin.slice(0, -2) : coin;
  },

  /** Whether two records are the same pair. Pairs with equal coins can exist on several markets. */
  isSameSymbolInfo: (
    a: Pick<ExchangeSymbol, 'base' | 'quote'> & TaggedPair & PairWithOptions,
    b: Pick<ExchangeSymbol, 'base' | 'quote'> & TaggedPair & PairWithOptions,
  ): boolean => {
    if (a.base !== b.base || a.quote !== b.quote) return false;
    if (isFuturesCMSymbol(a) || isFuturesCMSymbol(b))
      return a.options?.futuresMode === b.options?.futuresMode;
    // Meme coins have a market of their own.
    return isMemeSymbol(a) === isMemeSymbol(b);
  },

  /** Whether a spot pair is excluded from one-click trading. */
  isSysSpotLiteReject: ({ tags = [] }: TaggedPair): boolean =>
    tags.includes(ExchangeSymbolTags.SYS_SPOT_LITE_REJECT),
};
