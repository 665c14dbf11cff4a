import { byKind } from '@/bot/byKind';

/** What whoever starts a kind of bot is asked and allowed, whichever of its forms they use. */
export interface FormTerms {
  /** As which form the choice of its pair is opened, where there are stocks to choose. */
  picker: 'BOT_FUTURE_GRID' | 'BOT_HEDGE_FUTURE_GRID' | 'BOT_MARTINGALE' | undefined;
  /** Prices far from the market may be a slip: whether the range alone is looked at again, or all of them. */
  priceCheck: 'range' | 'all' | undefined;
  /** Of a grid: the most lines, by the rules of its kind and for users without a level. */
  lines: { most: number; forNewcomers: number } | undefined;
  /** It trades with borrowed money. Its multiple counts the loan alone, or the whole. */
  borrows: 'loan' | 'whole' | undefined;
  /** Analytics hear of all its coins instead of its pair. */
  reportsCoins: boolean;
}

const plain: FormTerms = {
  picker: undefined,
  priceCheck: undefined,
  lines: undefined,
  borrows: undefined,
  reportsCoins: false,
};
const grid: FormTerms = { ...plain, lines: { most: 150, forNewcomers: 250 } };
const newerGrid: FormTerms = { ...plain, lines: { most: 1000, forNewcomers: 250 } };
const leverageGrid: FormTerms = { ...grid, borrows: 'whole' };

/** A forgotten kind does not compile. */
const terms = byKind<FormTerms>({
  grid,
  gridClassic: grid,
  gridPro: grid,
  gridV3: newerGrid,
  gridV4: newerGrid,
  grid_v5: { ...plain, lines: { most: 1000, forNewcomers: 500 }, priceCheck: 'range' },
  ig: grid,
  gridShort: grid,
  gridLoan: { ...grid, borrows: 'loan' },
  gridLeverage: leverageGrid,
  gridLeverageShort: leverageGrid,
  gridFuture: grid,
  future_grid_v4: { ...grid, picker: 'BOT_FUTURE_GRID', priceCheck: 'all' },
  future_hedge_grid: { ...grid, picker: 'BOT_HEDGE_FUTURE_GRID' },
  martingale: plain,
  futures_martingale: { ...plain, picker: 'BOT_MARTINGALE' },
  smart_rebalance: { ...plain, reportsCoins: true },
  smart_copy: plain,
  aip: plain,
  enhanced_aip: plain,
  twap: plain,
  stopLimit: plain,
  stop_limit_pro: plain,
  trailingStop: plain,
  trailingBuy: plain,
  trailingSell: plain,
  smartTrade: plain,
  futures_smart_trade: plain,
  futures_lite: plain,
  fsa: plain,
  cm_fsa: plain,
  reverse_fsa: plain,
  copy_bot: plain,
  order_group: plain,
  dual_auto: plain,
  bitfinex_certificate: plain,
});

export const formTermsOf = (type?: string): FormTerms => terms(type) ?? plain;
