import { byBotType } from '@/bot/byBotType';

/** Rules for the creation of a bot type, the same in all of its forms. */
export interface FormTerms {
  /** Name by which the pair picker recognizes the form. Only set if stocks can be chosen: the picker then offers them. */
  picker: 'BOT_FUTURE_GRID' | 'BOT_HEDGE_FUTURE_GRID' | 'BOT_MARTINGALE' | undefined;
  /**
   * Warns about prices far from the market. "spotGrid": checks the range only, "futuresGrid": also the trigger price and the stops.
   */
  priceCheck: 'spotGrid' | 'futuresGrid' | undefined;
  /** For grids: limits for the number of levels, which are the prices at which a grid trades. */
  levelLimits:
    | {
        /** Users without a VIP level can't choose more levels. */
        maxForNewUsers: number;
        /** The form shows the minimum investment up to this number of levels. Users can still choose more. */
        maxWithMinimum: number;
      }
    | undefined;
  /** Trades with borrowed funds. The leverage refers to the loan only, or to the whole investment. */
  borrows: 'loan' | 'whole' | undefined;
  /** Set for portfolios: reports all of their coins to analytics instead of a pair. */
  reportsAllCoins: boolean;
}

const defaultTerms: FormTerms = {
  picker: undefined,
  priceCheck: undefined,
  levelLimits: undefined,
  borrows: undefined,
  reportsAllCoins: false,
};
const grid: FormTerms = { ...defaultTerms, levelLimits: { maxWithMinimum: 150, maxForNewUsers: 250 } };
const newerGrid: FormTerms = { ...defaultTerms, levelLimits: { maxWithMinimum: 1000, maxForNewUsers: 250 } };
const leverageGrid: FormTerms = { ...grid, borrows: 'whole' };

/** `bot/kinds/kinds.ts` shows what each type stands for. A missing type is a compile error. */
const terms = byBotType<FormTerms>({
  grid,
  gridClassic: grid,
  gridPro: grid,
  gridV3: newerGrid,
  gridV4: newerGrid,
  grid_v5: {
    ...defaultTerms,
    levelLimits: { maxWithMinimum: 1000, maxForNewUsers: 500 },
    priceCheck: 'spotGrid',
  },
  ig: grid,
  gridShort: grid,
  gridLoan: { ...grid, borrows: 'loan' },
  gridLeverage: leverageGrid,
  gridLeverageShort: leverageGrid,
  gridFuture: grid,
  future_grid_v4: { ...grid, picker: 'BOT_FUTURE_GRID', priceCheck: 'futuresGrid' },
  future_hedge_grid: { ...grid, picker: 'BOT_HEDGE_FUTURE_GRID' },
  martingale: defaultTerms,
  futures_martingale: { ...defaultTerms, picker: 'BOT_MARTINGALE' },
  smart_rebalance: { ...defaultTerms, reportsAllCoins: true },
  smart_copy: defaultTerms,
  aip: defaultTerms,
  enhanced_aip: defaultTerms,
  twap: defaultTerms,
  stopLimit: defaultTerms,
  stop_limit_pro: defaultTerms,
  trailingStop: defaultTerms,
  trailingBuy: defaultTerms,
  trailingSell: defaultTerms,
  smartTrade: defaultTerms,
  futures_smart_trade: defaultTerms,
  futures_lite: defaultTerms,
  fsa: defaultTerms,
  cm_fsa: defaultTerms,
  reverse_fsa: defaultTerms,
  copy_bot: defaultTerms,
  order_group: defaultTerms,
  dual_auto: defaultTerms,
  bitfinex_certificate: defaultTerms,
});

export const formTermsOf = (type?: string): FormTerms => terms(type) ?? defaultTerms;
