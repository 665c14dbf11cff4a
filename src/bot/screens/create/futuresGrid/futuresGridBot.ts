import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { BotKind } from '@/bot/create/BotKind';
import { checkGFCreateOrderLimit } from '@/bot/create/checks/checkPrices';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { NewBot } from '@/bot/create/startBot';
import { isOutside } from '@/bot/create/summary';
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
  displayedPair: ExchangeSymbol;
}

/** Converts a price of the traded pair to one of the displayed pair. "0" if it is unknown. */
const displayedPriceOf = (price: string | undefined, { symbol, displayedPair }: Pairs) =>
  parseRealPriceToDisplay(price, displayedPair.precision, modeOf(symbol)) ?? '0';

/**
 * Settings and price by which `stopsProblem` validates the take-profit and stop-loss of a new grid (its "stops"). `price` is that
 * of the traded pair.
 */
export const stopSubjectAt = (
  { tab, range, trigger }: FuturesGridSettings,
  pairs: Pairs,
  price?: string,
  liquidation?: LiquidationPrices,
) => ({
  liquidation,
  trend: trendOf(tab),
  top: range.top,
  bottom: range.bottom,
  // A grid with a trigger price starts at that price.
  currentPrice: isPositive(trigger) ? trigger : displayedPriceOf(price, pairs),
  isWaiting: isPositive(trigger),
  // Trades so far: the grid is new.
  trades: 0,
});

/** Estimates for the summary. Undefined while loading. */
interface RiskEstimates {
  /** Text with the liquidation price, whose numbers are in `liquidationPrices`. */
  liquidation?: string;
  liquidationPrices?: LiquidationPrices;
  split?: EstimatedSplit;
}

interface BotContext extends Pairs {
  kind: BotKind;
  /** Available balance. Undefined while loading. */
  available?: string;
  /** From `useGridEstimates`, as displayed in the form. */
  estimates: { fee?: Numeric; minInvestment: string; maxInvestment: string } & RiskEstimates;
  /** Source of the settings, if they were copied. */
  copied?: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** The form has preset prices, which need no warning if they are far from the market. */
  arePricesPreset?: boolean;
  /** Identifies a retry by the user's own choices, as suggested and copied ranges can change. */
  dedupeKey?: object;
}

interface CurrentValues extends RiskEstimates {
  /** Latest price of the traded pair. */
  price?: string;
  available?: string;
  /** The market is closed: the bot will start when it opens. */
  isClosed: boolean;
}

/**
 * For bots that wait until a closed market opens. They only start if the price is then at least as good as at their creation: at or
 * below it ("-1") for longs, at or above it ("1") for shorts. Neutral grids send no direction.
 */
const openingSide: Partial<Record<string, string>> = { long: '-1', short: '1' };

/** What `startBot` needs to create a futures grid: its checks, its request, and the summary that the user confirms. */
export const futuresGridBot = (
  grid: FuturesGridSettings,
  {
    kind,
    symbol,
    displayedPair,
    available: balance,
    estimates,
    copied,
    arePricesPreset,
    dedupeKey,
  }: BotContext,
): NewBot<FuturesGridSettings, CurrentValues> => ({
  typed: grid,
  dedupeKey,
  // Called before each check. Only `price` and `isClosed` are read anew: balance and estimates stay those of the tap.
  now: () => ({
    price: latestPrice(symbol),
    available: balance,
    liquidation: estimates.liquidation,
    liquidationPrices: estimates.liquidationPrices,
    split: estimates.split,
    isClosed: enableCloseMarketPreset({ symbol, botType: kind.type }),
  }),
  // `selectedGrid` contains the settings and the values of `now`.
  build: (selectedGrid) => {
    const { price, available, isClosed, liquidationPrices } = selectedGrid;
    if (!isPositive(price)) throw invalidFormError($st('grid_error_no_price'));
    const problem =
      shapeProblem(selectedGrid, { symbol, fee: estimates.fee, price, isSubmitted: true }) ??
      moneyProblem(selectedGrid, { ...estimates, symbol, available, isSubmitted: true }) ??
      stopsProblem(
        selectedGrid,
        stopSubjectAt(selectedGrid, { symbol, displayedPair }, price, liquidationPrices),
      );
    if (problem !== undefined) throw invalidFormError(problem);
    // The confirmation has to include the liquidation price.
    if (selectedGrid.liquidation === undefined)
      throw invalidFormError($st('futures_grid_liquidation_unknown'));
    const startsAtOpening = isClosed && !isPositive(selectedGrid.trigger);
    if (!startsAtOpening)
      return { gridProParam: futuresGridRequest(kind.type, selectedGrid, symbol, price), ...copied };
    // The market is closed, and the user has entered no trigger price: the latest price becomes the trigger price for the opening.
    const scheduledGrid = { ...selectedGrid, trigger: displayedPriceOf(price, { symbol, displayedPair }) };
    const gridProParam = omitEmptyFields({
      ...futuresGridRequest(kind.type, scheduledGrid, symbol, price),
      condition_direction: openingSide[selectedGrid.tab],
    });
    return { gridProParam, ...copied };
  },
  checks: [
    (selectedGrid) => {
      const current = displayedPriceOf(selectedGrid.price, { symbol, displayedPair });
      const { takeProfit, stopLoss } = selectedGrid;
      return checkGFCreateOrderLimit(
        {
          botType: kind.type,
          trend: trendOf(selectedGrid.tab),
          current,
          top: selectedGrid.range.top,
          bottom: selectedGrid.range.bottom,
          trigger: selectedGrid.trigger,
          takeProfit: takeProfit?.price,
          takeProfitType: takeProfit?.stop_type,
          stopLoss: stopLoss?.price,
          stopLossHigh: stopLoss?.stopLossHigh,
          stopLossType: stopLoss?.stop_type,
          arePreset: arePricesPreset,
          isMoving: selectedGrid.moving !== undefined,
          cateType: selectedGrid.cateType,
        },
        $num(current, { ...priceFormat(displayedPair), coin: displayedPair.quoteDisplay }),
      );
    },
  ],
  summary: (request, selectedGrid) => {
    const { isClosed } = selectedGrid;
    const { notes = [], ...summary } = futuresGridSummary(request, { symbol, displayedPair }, selectedGrid);
    const openingNotes = isClosed ? [$st('us_stock_preset_order_confirm_tips_unable_change')] : [];
    const { currentPrice } = stopSubjectAt(selectedGrid, { symbol, displayedPair }, selectedGrid.price);
    // Fully hedged grids don't trade, so their range isn't displayed.
    const isRangeShown = selectedGrid.cateType !== CateType.FULLY_HEDGING;
    // A closed market can open at any price, also within the range.
    const isStartPriceKnown = !isClosed || isPositive(selectedGrid.trigger);
    const waitingNotes =
      isRangeShown && isStartPriceKnown && isOutside(currentPrice, selectedGrid.range)
        ? [$st('bot_grid_confirm_waits')]
        : [];
    return { ...summary, startsAt: currentPrice, notes: [...openingNotes, ...waitingNotes, ...notes] };
  },
});
