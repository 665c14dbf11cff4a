import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { BotKind } from '@/bot/create/BotKind';
import { checkGFCreateOrderLimit } from '@/bot/create/checks/checkPrices';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { NewBot } from '@/bot/create/NewBot';
import { isOutside, type Summary } from '@/bot/create/summary';
import type { LiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import type { EstimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { CateType } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { enableCloseMarketPreset } from '@/market/catalogue/maintenance/closedMarketPreset';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { priceFormat } from '@/market/pair/priceFormat';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { trendOf } from './futuresDraft';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import { futuresGridRequest, type FuturesGridSettings, modeOf } from './futuresGridRequest';
import { futuresGridSummary } from './futuresGridSummary';
import { stopsProblem } from './FuturesStops';

interface Pairs {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair whose prices the form shows. Coin-margined pairs are traded at 1 ÷ the displayed price. */
  displayedPair: ExchangeSymbol;
}

/** Converts a price of the traded pair to a displayed one. "0" if it is unknown. */
const displayedPriceOf = (tradedPrice: string | undefined, { symbol, displayedPair }: Pairs) =>
  parseRealPriceToDisplay(tradedPrice, displayedPair.precision, modeOf(symbol)) ?? '0';

/** Displayed price at which a grid starts: the trigger price, or the current price of the traded pair if there is none. */
const startPriceOf = ({ trigger }: FuturesGridSettings, pairs: Pairs, tradedPrice?: string) =>
  isPositive(trigger) ? trigger : displayedPriceOf(tradedPrice, pairs);

/** Data by which `stopsProblem` validates the take-profit and stop-loss of a new grid (its "stops"). */
export const stopSubjectAt = (
  grid: FuturesGridSettings,
  pairs: Pairs,
  tradedPrice?: string,
  liquidation?: LiquidationPrices,
) => ({
  liquidation,
  trend: trendOf(grid.tab),
  top: grid.range.top,
  bottom: grid.range.bottom,
  currentPrice: startPriceOf(grid, pairs, tradedPrice),
  isWaiting: isPositive(grid.trigger),
  // Trades so far: the grid is new.
  trades: 0,
});

interface BotContext extends Pairs {
  kind: BotKind;
  /** Available balance. Undefined while loading. */
  available?: string;
  /** From `useGridEstimates`, as displayed in the form. The last three are undefined while loading. */
  estimates: {
    fee?: Numeric;
    minInvestment: string;
    maxInvestment: string;
    /** Text with the liquidation price, whose numbers are in `liquidationPrices`. */
    liquidation?: string;
    liquidationPrices?: LiquidationPrices;
    split?: EstimatedSplit;
  };
  /** Source of the settings, if they were copied. */
  copied?: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** The form has preset prices, which need no warning if they are far from the market. */
  arePricesPreset?: boolean;
  /**
   * What the user has chosen. If the response is lost and the user creates the same grid again, this identifies it as a retry.
   * Suggested ranges don't belong here, as they can change in between.
   */
  dedupeKey?: object;
}

/** Values that are read again before each check. */
interface CurrentValues {
  /** Latest price of the traded pair. */
  price?: string;
  /** The market is closed: the bot will start when it opens. */
  isClosed: boolean;
}

type CurrentGrid = FuturesGridSettings & CurrentValues;

/** Returns the first error text, or undefined if the grid can be created. */
const problemOf = (grid: CurrentGrid, context: BotContext): string | undefined => {
  const { symbol, available, estimates } = context;
  const { price } = grid;
  if (!isPositive(price)) return $st('grid_error_no_price');
  return (
    shapeProblem(grid, { symbol, fee: estimates.fee, price, isSubmitted: true }) ??
    moneyProblem(grid, { ...estimates, symbol, available, isSubmitted: true }) ??
    stopsProblem(grid, stopSubjectAt(grid, context, price, estimates.liquidationPrices)) ??
    // The confirmation has to include the liquidation price.
    (estimates.liquidation === undefined ? $st('futures_grid_liquidation_unknown') : undefined)
  );
};

/**
 * For bots that wait until a closed market opens. They only start if the price is then at least as good as at their creation: at or
 * below it ("-1") for longs, at or above it ("1") for shorts. Neutral grids send no direction.
 */
const openingSide: Partial<Record<string, string>> = { long: '-1', short: '1' };

const gridRequestOf = (grid: CurrentGrid, context: BotContext) => {
  const { kind, symbol } = context;
  const { price = '' } = grid;
  const startsAtOpening = grid.isClosed && !isPositive(grid.trigger);
  if (!startsAtOpening) return futuresGridRequest(kind.type, grid, symbol, price);
  // The market is closed, and the user has entered no trigger price: the latest price becomes the trigger price for the opening.
  const scheduledGrid = { ...grid, trigger: displayedPriceOf(price, context) };
  return omitEmptyFields({
    ...futuresGridRequest(kind.type, scheduledGrid, symbol, price),
    condition_direction: openingSide[grid.tab],
  });
};

/** Asks the user to confirm prices that are far from the market. */
const checkPrices = (grid: CurrentGrid, context: BotContext) => {
  const { kind, displayedPair, arePricesPreset } = context;
  const { takeProfit, stopLoss } = grid;
  const current = displayedPriceOf(grid.price, context);
  return checkGFCreateOrderLimit(
    {
      botType: kind.type,
      trend: trendOf(grid.tab),
      current,
      top: grid.range.top,
      bottom: grid.range.bottom,
      trigger: grid.trigger,
      takeProfit: takeProfit?.price,
      takeProfitType: takeProfit?.stop_type,
      stopLoss: stopLoss?.price,
      stopLossHigh: stopLoss?.stopLossHigh,
      stopLossType: stopLoss?.stop_type,
      arePreset: arePricesPreset,
      isMoving: grid.moving !== undefined,
      cateType: grid.cateType,
    },
    $num(current, { ...priceFormat(displayedPair), coin: displayedPair.quoteDisplay }),
  );
};

/** Whether the grid only begins to trade when the price has moved into its range. */
const waitsForRange = (grid: CurrentGrid, startPrice: string): boolean => {
  // Fully hedged grids don't trade, so their range isn't displayed.
  if (grid.cateType === CateType.FULLY_HEDGING) return false;
  // A closed market can open at any price, also within the range.
  const isStartPriceKnown = !grid.isClosed || isPositive(grid.trigger);
  return isStartPriceKnown && isOutside(startPrice, grid.range);
};

/** Contents of the confirmation sheet. */
const summaryOf = (request: OrderRequest, grid: CurrentGrid, context: BotContext): Summary => {
  const { notes = [], ...summary } = futuresGridSummary(request, context, context.estimates);
  const startPrice = startPriceOf(grid, context, grid.price);
  return {
    ...summary,
    startPrice,
    notes: [
      ...(grid.isClosed ? [$st('us_stock_preset_order_confirm_tips_unable_change')] : []),
      ...(waitsForRange(grid, startPrice) ? [$st('bot_grid_confirm_waits')] : []),
      ...notes,
    ],
  };
};

/** What `startBot` needs to create a futures grid: its checks, its request, and the summary that the user confirms. */
export const futuresGridBot = (
  grid: FuturesGridSettings,
  context: BotContext,
): NewBot<FuturesGridSettings, CurrentValues> => ({
  typed: grid,
  dedupeKey: context.dedupeKey,
  // Called before each check. The functions below get the settings together with these values.
  now: () => ({
    price: latestPrice(context.symbol),
    isClosed: enableCloseMarketPreset({ symbol: context.symbol, botType: context.kind.type }),
  }),
  build: (currentGrid) => {
    const problem = problemOf(currentGrid, context);
    if (problem !== undefined) throw invalidFormError(problem);
    return { gridProParam: gridRequestOf(currentGrid, context), ...context.copied };
  },
  checks: [(_request, currentGrid) => checkPrices(currentGrid, context)],
  summary: (request, currentGrid) => summaryOf(request, currentGrid, context),
});
