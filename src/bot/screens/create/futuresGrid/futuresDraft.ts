import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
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
import { CateType } from '@/bot/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type FormSource,
  requestedTabOf,
  type Tab,
  tabOfGrid,
  type Variant,
  variantOf,
} from './formVariants';
import type { FuturesGridSettings } from './futuresGridRequest';
import type { ShapeDraft } from './useShape';

const { long, short, no_trend, fully_hedging } = GridV4FuturesCreatedOrderTrendTab;

/** What the user has entered in the form for a new futures grid: a bot that buys and sells in turns within a price range. */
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

/** Initial values of the form. `source.seed` is the bot whose settings are copied, if any. */
export const draftOf = (source: FormSource): FuturesGridDraft => {
  const { symbol, params, seed } = source;
  const { tabs, cateType } = variantOf(source);
  // The form for "moon" grids. Their very wide range is always a suggested one, and always follows the price.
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
