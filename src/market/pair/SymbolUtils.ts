import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { GridFuturesMode } from './GridFuturesMode';

type TaggedPair = Pick<ExchangeSymbol, 'tags'>;
type PairWithOptions = Pick<ExchangeSymbol, 'options'>;

/** Meme coins have a market of their own. Its pairs have one of these tags. */
const isMemeSymbol = ({ tags = [] }: TaggedPair): boolean =>
  tags.includes(ExchangeSymbolTags.SNAR_LOW) || tags.includes(ExchangeSymbolTags.SNAR_LOW_TOPIC_VORTAN);

const isFuturesCMSymbol = ({ options }: PairWithOptions): boolean =>
  options?.futuresMode === GridFuturesMode.coin_m;

export const SymbolUtils = {
  isMemeSymbol,
  /**
   * Whether a pair is the coin-margined perpetual of a coin: "USDT.PERP/BTC" trades BTC, and its margin is BTC, too. Pairs that
   * trade one coin against another, such as "ETH.PERP/BTC", don't count.
   */
  isFuturesCMSymbol,

  /** The traded coin: BTC for its perpetuals, and for its leveraged tokens BTC3M and BTC3P. */
  getCurrencyBase: ({
    base,
    quote,
    isLeverage,
    options,
  }: Pick<ExchangeSymbol, 'base' | 'quote' | 'isLeverage' | 'options'>): string => {
    // The names of coin-margined pairs end with the traded coin: "USDT.PERP/BTC".
    if (isFuturesCMSymbol({ options })) return quote;
    const coin = base.split('.')[0] ?? '';
    // Leveraged tokens end in their leverage and direction, such as "3M".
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
    // A coin can be traded both on the spot market and on the one for meme coins.
    return isMemeSymbol(a) === isMemeSymbol(b);
  },

  /** Whether a spot pair is excluded from one-click trading. */
  isSysSpotLiteReject: ({ tags = [] }: TaggedPair): boolean =>
    tags.includes(ExchangeSymbolTags.SYS_SPOT_LITE_REJECT),
};
