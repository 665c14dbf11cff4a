import { isPriceStop } from '@/base/trade/orderTypes';
import { numberFieldValue } from '@/bot/create/formNumbers';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { HedgeSideRecord } from '@/bot/read/hedgeGridRecord';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import {
  realPrice,
  shapeDedupeKeyOf,
  shapeFields,
} from '@/bot/screens/create/futuresGrid/futuresGridRequest';
import type { FuturesStopsValue } from '@/bot/screens/create/futuresGrid/FuturesStops';
import type { ShapeDraft } from '@/bot/screens/create/futuresGrid/useShape';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Fields, omitEmptyFields } from '@/network/request/requests';

// A hedge bot consists of two futures grids for the same pair: one profits from rising prices ("long"), one from falling ones
// ("short"). This file has the values of its form, and converts them to the request.

/** Settings of one of the two grids. */
export interface HedgeLeg extends ShapeDraft {
  /** The range to send, whether suggested or custom. */
  range: TypedRange;
  invest: string;
  /** Risk type of a suggested range. */
  risk?: string;
}

/** Settings of a grid that stay when the user selects another pair. */
export type LegChoices = Pick<HedgeLeg, 'isCustom' | 'suggestion' | 'gridType' | 'leverage'>;

export const choicesOf = (leg?: HedgeLeg): LegChoices | undefined => {
  if (!leg) return undefined;
  const { isCustom, suggestion, gridType, leverage } = leg;
  return { isCustom, suggestion, gridType, leverage };
};

/** Both grids and their shared settings. Each grid is optional. */
export interface Hedge extends FuturesStopsValue, Partial<Record<HedgeSide, HedgeLeg>> {
  extraMargin: string;
}

/** Identifies a grid when a request is repeated after a lost response. */
export const legDedupeKeyOf = (leg: HedgeLeg) => ({ invest: leg.invest, ...shapeDedupeKeyOf(leg) });

export const legsOf = (hedge: Hedge) =>
  hedgeSides.flatMap((side) => {
    const leg = hedge[side];
    return leg ? [{ side, leg }] : [];
  });

/** Total investment with the extra margin, optionally without one of the grids. Empty amounts count as 0. */
export const totalInvestmentOf = (hedge: Hedge, { without }: { without?: HedgeSide } = {}): SafeDecimal =>
  legsOf(hedge)
    .filter(({ side }) => side !== without)
    .reduce((sum, { leg }) => sum.plus(leg.invest), new SafeDecimal(hedge.extraMargin));

/** Remaining investment limit of one grid, as both share a total. Undefined if that is unknown. */
export const remainingLimitFor = (
  side: HedgeSide,
  hedge: Hedge,
  maxTotal?: Numeric,
): SafeDecimal | undefined =>
  // The extra margin doesn't count towards the limit.
  isPositive(maxTotal)
    ? SafeDecimal.max(
        0,
        new SafeDecimal(maxTotal).minus(totalInvestmentOf({ ...hedge, extraMargin: '' }, { without: side })),
      )
    : undefined;

/** Stop of the whole bot. It has no order type or payout coin: both grids end with market orders and are paid out in dollars. */
const stopFields = (
  name: 'profit_stop' | 'loss_stop',
  stop: StopResult | undefined,
  symbol: ExchangeSymbol,
): Fields =>
  stop
    ? {
        // Only prices have to be converted to the traded pair, not profits and ratios.
        [name]: isPriceStop(stop.stop_type) ? realPrice(stop.price, symbol) : stop.price,
        [`${name}_type`]: stop.stop_type,
        [`${name}_delay`]: stop.delay || '0',
      }
    : {};

/** Request for a hedge bot. `type` is the bot's type, such as "future_hedge_grid". */
export const hedgeRequest = (type: string, hedge: Hedge, symbol: ExchangeSymbol): Fields => ({
  type,
  base: symbol.base,
  quote: symbol.quote,
  ...Object.fromEntries(
    legsOf(hedge).map(({ side, leg }) => [
      side,
      { ...shapeFields(leg, symbol), quote_investment: leg.invest },
    ]),
  ),
  ...omitEmptyFields({ extra_margin_amount: hedge.extraMargin }),
  ...stopFields('profit_stop', hedge.takeProfit, symbol),
  ...stopFields('loss_stop', hedge.stopLoss, symbol),
});

/** `tab` is the grid's direction, as in other futures grids. */
const copiedLeg = (tab: HedgeSide, grid: HedgeSideRecord | undefined, invest: string): HedgeLeg | undefined =>
  grid && {
    tab,
    isCustom: true,
    range: {
      bottom: numberFieldValue(grid.low),
      top: numberFieldValue(grid.high),
      row: numberFieldValue(grid.number),
    },
    gridType: grid.gridType || 'arithmetic',
    leverage: Number(grid.leverage) || 1,
    invest,
  };

/**
 * Initial values, taken from the copied bot if there is one. Stops aren't copied, as they depend on the price. The investment of
 * another user's bot isn't copied either: `enteredAmount` is split in the same ratio, if the user has entered one.
 */
export const hedgeDraftFrom = (order?: ExchangeOrder, enteredAmount = '', precision = 2): Hedge => {
  const { long, short, extra_margin: margin } = order?.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const amounts = [long?.initQuoteAmount, short?.initQuoteAmount, margin].filter(isPositive);
  const total = SafeDecimal.sum(0, ...amounts.map((amount) => amount ?? 0));
  const amountFor = (copiedAmount?: Numeric) => {
    // `isPublished`: the bot belongs to another user.
    if (!order?.isPublished) return numberFieldValue(copiedAmount);
    if (!isPositive(enteredAmount) || !isPositive(copiedAmount)) return '';
    return new SafeDecimal(enteredAmount)
      .times(copiedAmount)
      .div(total)
      .toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN)
      .toFixed();
  };
  return {
    long: copiedLeg('long', long, amountFor(long?.initQuoteAmount)),
    short: copiedLeg('short', short, amountFor(short?.initQuoteAmount)),
    extraMargin: amountFor(margin),
  };
};
