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
import { latestPrice } from '@/bot/latestPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { enableCloseMarketPreset } from '@/market/catalogue/maintenance/closedMarketPreset';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { omitEmptyFields } from '@/network/request/requests';
import { trendOf } from './futuresDraft';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import { type ChosenFuturesGrid, futuresGridRequest, modeOf } from './futuresGridRequest';
import { futuresGridSummary } from './futuresGridSummary';
import { stopsProblem } from './FuturesStops';

const shownPrice = (price: string | undefined, symbol: ExchangeSymbol, shown: ExchangeSymbol) =>
  parseRealPriceToDisplay(price, shown.precision, modeOf(symbol)) ?? '0';

/** Data to validate the stops of a new grid against. `price` is that of the traded pair. */
export const subjectAt = (
  { tab, range, trigger }: ChosenFuturesGrid,
  { symbol, shown }: { symbol: ExchangeSymbol; shown: ExchangeSymbol },
  price?: string,
  liquidation?: LiquidationPrices,
) => ({
  liquidation,
  trend: trendOf(tab),
  top: range.top,
  bottom: range.bottom,
  currentPrice: isPositive(trigger) ? trigger : shownPrice(price, symbol, shown),
  trades: 0,
});

/** Estimated risk shown in the summary. Undefined while loading. */
interface Risk {
  liquidation?: string;
  liquidationPrices?: LiquidationPrices;
  split?: EstimatedSplit;
}

interface Start {
  kind: BotKind;
  symbol: ExchangeSymbol;
  /** The displayed pair. */
  displayedPair: ExchangeSymbol;
  /** Available balance. Undefined while loading. */
  available?: string;
  /** Limits and estimates displayed in the form. */
  terms: { fee?: Numeric; least: string; most: string } & Risk;
  /** Source of the settings, if they were copied. */
  copied?: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** Identifies a retry by the user's own choices, as suggested and copied ranges can change. */
  wish?: object;
}

interface Now extends Risk {
  price?: string;
  available?: string;
  /** The market is closed: the bot will start when it opens. */
  isClosed: boolean;
}

/** Condition for the market opening: the bot only starts if the price isn't worse than its trigger. */
const openingSide: Partial<Record<string, string>> = { long: '-1', short: '1' };

/** Creation of a futures grid, with its checks, request and summary. */
export const futuresGridBot = (
  grid: ChosenFuturesGrid,
  { kind, symbol, displayedPair, available: owned, terms, copied, wish }: Start,
): NewBot<ChosenFuturesGrid, Now> => ({
  typed: grid,
  dedupeKey: wish,
  now: () => ({
    price: latestPrice(symbol),
    available: owned,
    liquidation: terms.liquidation,
    liquidationPrices: terms.liquidationPrices,
    split: terms.split,
    isClosed: enableCloseMarketPreset({ symbol, botType: kind.type }),
  }),
  build: (chosen) => {
    const { price, available, isClosed, liquidationPrices } = chosen;
    if (!isPositive(price)) throw invalidFormError($st('grid_error_no_price'));
    const problem =
      shapeProblem(chosen, { symbol, fee: terms.fee, price, isPressed: true }) ??
      moneyProblem(chosen, { ...terms, symbol, available, isPressed: true }) ??
      stopsProblem(chosen, subjectAt(chosen, { symbol, shown: displayedPair }, price, liquidationPrices));
    if (problem !== undefined) throw invalidFormError(problem);
    // The confirmation has to include the liquidation price.
    if (chosen.liquidation === undefined) throw invalidFormError($st('futures_grid_liquidation_unknown'));
    if (!isClosed || isPositive(chosen.trigger))
      return { gridProParam: futuresGridRequest(kind.type, chosen, symbol, price), ...copied };
    const waiting = { ...chosen, trigger: shownPrice(price, symbol, displayedPair) };
    const gridProParam = omitEmptyFields({
      ...futuresGridRequest(kind.type, waiting, symbol, price),
      condition_direction: openingSide[chosen.tab],
    });
    return { gridProParam, ...copied };
  },
  checks: [
    (chosen, { copyType }) => {
      const current = shownPrice(chosen.price, symbol, displayedPair);
      const { takeProfit, stopLoss } = chosen;
      return checkGFCreateOrderLimit(
        {
          botType: kind.type,
          trend: trendOf(chosen.tab),
          current,
          top: chosen.range.top,
          bottom: chosen.range.bottom,
          trigger: chosen.trigger,
          takeProfit: takeProfit?.price,
          takeProfitType: takeProfit?.stop_type,
          stopLoss: stopLoss?.price,
          stopLossHigh: stopLoss?.stopLossHigh,
          stopLossType: stopLoss?.stop_type,
          copyType,
          isMoving: chosen.moving !== undefined,
          cateType: chosen.cateType,
        },
        $num(current, { ...priceFormat(displayedPair), coin: displayedPair.quoteDisplay }),
      );
    },
  ],
  summary: (request, chosen) => {
    const { isClosed } = chosen;
    const { notes = [], ...summary } = futuresGridSummary(request, { symbol, displayedPair }, chosen);
    const opening = isClosed ? [$st('us_stock_preset_order_confirm_tips_unable_change')] : [];
    const { currentPrice } = subjectAt(chosen, { symbol, shown: displayedPair }, chosen.price);
    const waiting = isOutside(currentPrice, chosen.range) ? [$st('bot_grid_confirm_waits')] : [];
    return { ...summary, startsAt: currentPrice, notes: [...opening, ...waiting, ...notes] };
  },
});
