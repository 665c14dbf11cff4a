import type { PlainMessageId } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { CateType, GridFuturesCustomType } from '@/bot/terms';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type FuturesGridSettings, modeOf } from './futuresGridRequest';
import type { kinds } from './kind';

// Users select one of several kinds of futures grids, such as "loan grid". All share one form. `variantOf` returns how the form
// differs.

/** Each tab of the form stands for a direction of the grid. */
export type Tab = FuturesGridSettings['tab'];
const { long, short, no_trend, hedging } = GridV4FuturesCreatedOrderTrendTab;

export interface Variant {
  /** Available directions, with an explanation if their names don't suffice. */
  tabs: readonly (readonly [tab: Tab, text?: PlainMessageId])[];
  /** Sent to the server with the new grid. */
  cateType?: CateType;
}

const standard: Variant = { tabs: [[long], [short], [no_trend, 'futures_grid_no_trend_does']] };
/** Hedged grids never short more coins than they hold, so they can't be liquidated. Only coin-margined pairs have them. */
const hedged = [hedging, 'bot_create_futures_hedged_does'] as const;
const coinMargined: Variant = { tabs: [...standard.tabs, hedged] };
/** "Moon" grids have a preset, wide range and little leverage. */
const moon: Variant = { cateType: CateType.FUTURES_MOON, tabs: [[long], [short]] };
/** Variants by the kind of grid that the user has selected. */
const variants: Partial<Record<string, Variant>> = {
  // The general form for any pair: `variantOf` selects `coinMargined` or `standard`.
  future_grid_v4: undefined,
  LOAN_GRID: {
    cateType: CateType.LOAN_GRID,
    tabs: [
      [long, 'bot_create_futures_loan_grid_does'],
      [short, 'bot_create_futures_loan_grid_does'],
    ],
  },
  LEVERAGE_GRID: { cateType: CateType.LEVERAGE_GRID, tabs: [[long], [short]] },
  HEDGING_GRID: { tabs: [hedged] },
  FuturesMoonGrid: moon,
  FuturesMoonGridForEB: moon,
} satisfies Record<(typeof kinds)[number]['key'], Variant | undefined>;

/** `params` are those of the page, and `seed` is the bot whose settings are copied, if any. */
export type FormSource = Pick<BotFormProps, 'kind' | 'symbol' | 'params' | 'seed'>;

/** Tab that corresponds to an existing grid. */
export const tabOfGrid = ({ customType, trendForUI }: FuturesGridOrder): Tab =>
  customType === GridFuturesCustomType.hedging ? hedging : trendForUI;

/** Tab that the previous page has requested. */
export const requestedTabOf = ({ createOrderCustomType, initTrend }: FormSource['params']): Tab | undefined =>
  createOrderCustomType === 'hedging' ? hedging : initTrend;

/** Directions and category for a form, which also depend on the pair, the previous page and the copied bot. */
export const variantOf = ({ kind, symbol, params, seed }: FormSource): Variant => {
  const isCoinMargined = modeOf(symbol) === GridFuturesMode.coin_m;
  const { tabs, cateType } = variants[kind.key] ?? (isCoinMargined ? coinMargined : standard);
  const grid = seed?.order.exchangeGridV4FuturesOrder;
  const initialTab = requestedTabOf(params) ?? (grid && tabOfGrid(grid));
  if (!initialTab) return { tabs, cateType };
  const matchingTab = tabs.find(([tab]) => tab === initialTab);
  if (matchingTab) {
    // If the previous page fixed the direction, the other tabs are hidden.
    return { cateType, tabs: params.disableTrend ? [matchingTab] : tabs };
  }
  // The form for moon grids offers only long and short. If the previous page or the copied bot has another direction, such as
  // neutral, the form keeps it, as its only tab.
  if (cateType === CateType.FUTURES_MOON)
    return { cateType, tabs: coinMargined.tabs.filter(([tab]) => tab === initialTab) };
  return { cateType, tabs };
};
