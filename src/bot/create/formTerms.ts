import { byKind } from '@/bot/byKind';

/** Rules for the creation of a bot type, the same in all of its forms. */
export interface FormTerms {
  /** Form name for the pair picker, if stocks can be chosen. */
  picker: 'BOT_FUTURE_GRID' | 'BOT_HEDGE_FUTURE_GRID' | 'BOT_MARTINGALE' | undefined;
  /** Which prices trigger a warning if they are far from the market. */
  priceCheck: 'range' | 'all' | undefined;
  /** Maximum number of grid levels, in general and for users without a level. */
  lines: { most: number; forNewcomers: number } | undefined;
  /** Trades with borrowed funds. The leverage refers to the loan only, or to the whole investment. */
  borrows: 'loan' | 'whole' | undefined;
  /** Reports all coins to analytics instead of the pair. */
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

/** A missing type is a compile error. */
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
