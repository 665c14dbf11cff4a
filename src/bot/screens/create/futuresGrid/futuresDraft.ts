import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { enteredAmountOf } from '@/bot/create/seed';
import { withConvertedStops } from '@/bot/futuresGrid/stopTexts';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { isProfitStop } from '@/bot/grid/stopKinds';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/gridFields';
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

// A futures grid is a bot that buys and sells in turns within a price range. In the form for new ones, the user selects:
//
// - a `tab`, which is the direction of the grid: `long`, `short`, `no_trend` (neutral) or `hedging`. Hedged grids are short, but
//   never short more coins than they hold, so they can't be liquidated.
// - one of the server's suggestions for this direction, or a custom range (`isCustom`). On the tab `hedging`, one suggestion is
//   `fully_hedging`: such a grid shorts all of its coins at once, and never trades.
//
// Special grids also have a category (`cateType`): `FULLY_HEDGING` for those of this suggestion, `FUTURES_MOON` for "moon" grids.

const { long, short, no_trend } = GridV4FuturesCreatedOrderTrendTab;
/** Key of a suggestion. It isn't a tab, despite the name of the enum. */
const fullHedge = GridV4FuturesCreatedOrderTrendTab.fully_hedging;

/** Input of the form for a new futures grid. */
export interface FuturesGridDraft
  extends ShapeDraft, Omit<FuturesGridSettings, 'range' | 'moving' | 'cateType'> {
  /** The user has switched on that a custom range follows the price. */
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
  // The form for "moon" grids. Their very wide range is always a suggested one.
  const isMoonForm = cateType === CateType.FUTURES_MOON;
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
    const decimals = investmentDecimals(symbol);
    const investment = new SafeDecimal(grid.totalCost).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
    return numberFieldValue(investment.toFixed());
  };
  const isFullyHedged = grid.cate_type === CateType.FULLY_HEDGING;
  const convertedGrid = withConvertedStops(seed.order, grid);
  return {
    ...empty,
    tab: tabOf(tabOfGrid(grid)) ?? empty.tab,
    // The range of a copied grid is a custom one. But full hedges have none: they are a suggestion on the tab `hedging`.
    isCustom: !isMoonForm && !isFullyHedged,
    suggestion: isFullyHedged ? fullHedge : undefined,
    range: {
      bottom: numberFieldValue(grid.lowForUI),
      top: numberFieldValue(grid.highForUI),
      row: numberFieldValue(grid.number),
    },
    gridType: grid.gridType || empty.gridType,
    leverage: Number(grid.leverage) || empty.leverage,
    // Moon grids have few other settings, so the investment is copied, too.
    invest: enteredAmountOf(seed, symbol.quote) || (isMoonForm ? copiedInvestment() : ''),
    slippage: numberFieldValue(botData(seed.order).slippage),
    // A trigger price that was reached isn't copied.
    trigger: grid.isConditionAndNotTriggered ? numberFieldValue(grid.conditionForUI) : '',
    // Moon grids have no switch for this, as their range always follows the price.
    isMoving: !isMoonForm && hasMovingRange(botData(seed.order)),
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
  // Replaces `hedging` by `short`.
  tab: tabs.some(([tab]) => tab === draft.tab) ? draft.tab : trendOf(draft.tab),
  leverage: Math.min(draft.leverage, maxLeverage),
});
