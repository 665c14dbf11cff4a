import type { PlainMessageId } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { withConvertedStops } from '@/bot/futuresGrid/stopTexts';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { isProfitStop } from '@/bot/grid/stopKinds';
import { moneyDecimals } from '@/bot/orderSize/limits';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/spotGridRecord';
import { currentStopDraft as stopOf } from '@/bot/screens/components/stops/currentStopDraft';
import { type StopSide, stopResult } from '@/bot/screens/components/stops/stopDraft';
import { CateType, GridFuturesCustomType } from '@/bot/terms';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type FuturesGridSettings, modeOf } from './futuresGridRequest';
import type { kinds } from './kind';
import type { ShapeDraft } from './useShape';

/** Each tab of the form stands for a direction of the grid. */
type Tab = FuturesGridSettings['tab'];
const { long, short, no_trend, hedging, fully_hedging } = GridV4FuturesCreatedOrderTrendTab;

/** Differences between the forms of futures grids. */
interface Variant {
  /** Available directions, with an explanation if their names don't suffice. */
  tabs: readonly (readonly [tab: Tab, text?: PlainMessageId])[];
  cateType?: CateType;
}

const standard: Variant = { tabs: [[long], [short], [no_trend, 'futures_grid_no_trend_does']] };
/** Hedged grids are coin-margined, have no leverage and can't be liquidated. `fully_hedging` is a suggestion in their tab. */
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
type FormSource = Pick<BotFormProps, 'kind' | 'symbol' | 'params' | 'seed'>;

/** Tab that corresponds to an existing grid. */
const tabOfGrid = ({ customType, trendForUI }: FuturesGridOrder): Tab =>
  customType === GridFuturesCustomType.hedging ? hedging : trendForUI;

/** Tab that the previous page has requested. */
const requestedTabOf = ({ createOrderCustomType, initTrend }: FormSource['params']): Tab | undefined =>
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
  // Moon grids accept any direction that was selected on another page.
  if (cateType === CateType.FUTURES_MOON)
    return { cateType, tabs: coinMargined.tabs.filter(([tab]) => tab === initialTab) };
  return { cateType, tabs };
};

/** Values of a futures grid's form. */
export interface FuturesGridDraft
  extends ShapeDraft, Omit<FuturesGridSettings, 'range' | 'moving' | 'cateType'> {
  /** The range follows the price. */
  isMoving: boolean;
}

/** Fields that stay when the user selects another pair. */
export const choices = [
  'tab',
  'isCustom',
  'suggestion',
  'gridType',
  'leverage',
  'isMoving',
  'slippage',
] as const satisfies readonly (keyof FuturesGridDraft)[];

const copiedStopOf = (grid: FuturesGridOrder, side: StopSide) => {
  const draft = stopOf(grid, side);
  // A stop-loss that secured a part of the profit doesn't fit a new bot, which has none yet.
  if (side === 'sl' && isProfitStop(draft.kind) && !draft.isLoss) return undefined;
  // `high` is the upper stop-loss of a neutral grid.
  const hasLevel = draft.level.value !== '' || draft.high.value !== '';
  return hasLevel ? stopResult(draft, { side, trend: grid.trendForUI }) : undefined;
};

/** Initial values, taken from the copied bot if there is one. */
export const draftOf = (source: FormSource): FuturesGridDraft => {
  const { symbol, params, seed } = source;
  const { tabs, cateType } = variantOf(source);
  const isMoon = cateType === CateType.FUTURES_MOON;
  const tabOf = (name?: string) => tabs.find(([tab]) => tab === name)?.[0];
  const empty: FuturesGridDraft = {
    tab: tabOf(requestedTabOf(params)) ?? tabs[0]?.[0] ?? long,
    isCustom: false,
    gridType: 'arithmetic',
    leverage: 2,
    invest: '',
    extraMargin: '',
    trigger: '',
    isMoving: false,
  };
  const grid = seed?.order.exchangeGridV4FuturesOrder;
  if (!grid) return empty;
  const copiedInvestment = () => {
    const decimals = moneyDecimals(symbol);
    const investment = new SafeDecimal(grid.totalCost).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
    return numberFieldValue(investment.toFixed());
  };
  const isFullyHedged = grid.cate_type === CateType.FULLY_HEDGING;
  const convertedGrid = withConvertedStops(seed.order, grid);
  return {
    ...empty,
    tab: tabOf(tabOfGrid(grid)) ?? empty.tab,
    // A fully hedged grid is copied by selecting its suggestion, not as a custom range.
    isCustom: !isMoon && !isFullyHedged,
    suggestion: isFullyHedged ? fully_hedging : undefined,
    range: {
      bottom: numberFieldValue(grid.lowForUI),
      top: numberFieldValue(grid.highForUI),
      row: numberFieldValue(grid.number),
    },
    gridType: grid.gridType || empty.gridType,
    leverage: Number(grid.leverage) || empty.leverage,
    // Moon grids have few other settings, so the investment is copied, too.
    invest: enteredAmountOf(seed, symbol.quote) || (isMoon ? copiedInvestment() : ''),
    slippage: numberFieldValue(botData(seed.order).slippage),
    // A trigger price that was reached isn't copied.
    trigger: grid.isConditionAndNotTriggered ? numberFieldValue(grid.conditionForUI) : '',
    isMoving: !isMoon && hasMovingRange(botData(seed.order)),
    takeProfit: copiedStopOf(convertedGrid, 'tp'),
    stopLoss: copiedStopOf(convertedGrid, 'sl'),
  };
};

/** Direction of the grid's futures position. That of hedged grids is short: it offsets the coins used as margin. */
export const trendOf = (tab: Tab): GridFuturesTrend => (tab === long || tab === no_trend ? tab : short);

interface PairLimits extends Pick<Variant, 'tabs'> {
  /** Undefined while loading. */
  maxLeverage?: number;
}

/** Replaces choices that the pair doesn't offer: only coin-margined pairs have hedged grids, and the maximum leverage differs. */
export const fitToPair = (
  draft: FuturesGridDraft,
  { tabs, maxLeverage = draft.leverage }: PairLimits,
): FuturesGridDraft => ({
  ...draft,
  // Replaces "hedging" by "short".
  tab: tabs.some(([tab]) => tab === draft.tab) ? draft.tab : trendOf(draft.tab),
  leverage: Math.min(draft.leverage, maxLeverage),
});
