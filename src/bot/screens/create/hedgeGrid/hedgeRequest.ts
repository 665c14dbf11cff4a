import { isPriceStop } from '@/base/trade/orderTypes';
import { typedNumber } from '@/bot/create/typed';
import { type HedgeSide, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { HedgeGridSide } from '@/bot/read/futuresGridRecord';
import { realPrice, shapeFields, shapeWishOf } from '@/bot/screens/create/futuresGrid/futuresGridRequest';
import type { FuturesStopsValue } from '@/bot/screens/create/futuresGrid/FuturesStops';
import type { ShapeDraft } from '@/bot/screens/create/futuresGrid/useShape';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type Fields, given } from '@/network/request/ask';

/** One of the two grids. Its range is the one that is sent, be it suggested or the user's own. */
export interface HedgeLeg extends ShapeDraft {
  invest: string;
  /** How bold it is, where its range is suggested. */
  risk?: string;
}

/** Two grids on one pair, and what holds for both. Either may be missing. */
export interface Hedge extends FuturesStopsValue, Partial<Record<HedgeSide, HedgeLeg>> {
  extraMargin: string;
}

/** What a leg is known by after a lost answer. */
export const legWishOf = (leg: HedgeLeg) => ({ invest: leg.invest, ...shapeWishOf(leg) });

export const legsOf = (hedge: Hedge) =>
  hedgeSides.flatMap((side) => {
    const leg = hedge[side];
    return leg ? [{ side, leg }] : [];
  });

/** All that goes into the bot; `without` leaves one of its grids out. */
export const investedIn = (hedge: Hedge, without?: HedgeSide): SafeDecimal =>
  legsOf(hedge)
    .filter(({ side }) => side !== without)
    .reduce((sum, { leg }) => sum.plus(leg.invest), new SafeDecimal(hedge.extraMargin));

/** What both grids may take together, and still may after one of them. Nothing where that isn't known. */
export const roomFor = (side: HedgeSide, hedge: Hedge, most?: Numeric): SafeDecimal | undefined =>
  isPositive(most)
    ? SafeDecimal.max(0, new SafeDecimal(most).minus(investedIn({ ...hedge, extraMargin: '' }, side)))
    : undefined;

/** Both grids end together, at the market and in dollars: there is no more to choose for it. */
const stopFields = (
  name: 'profit_stop' | 'loss_stop',
  stop: StopResult | undefined,
  symbol: ExchangeSymbol,
): Fields =>
  stop
    ? {
        [name]: isPriceStop(stop.stop_type) ? realPrice(stop.price, symbol) : stop.price,
        [`${name}_type`]: stop.stop_type,
        [`${name}_delay`]: stop.delay || '0',
      }
    : {};

/** The request that starts a hedge grid. */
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
  ...given({ extra_margin_amount: hedge.extraMargin }),
  ...stopFields('profit_stop', hedge.takeProfit, symbol),
  ...stopFields('loss_stop', hedge.stopLoss, symbol),
});

const legFrom = (tab: HedgeSide, grid: HedgeGridSide | undefined, invest: string): HedgeLeg | undefined =>
  grid && {
    tab,
    isOwn: true,
    range: { bottom: typedNumber(grid.low), top: typedNumber(grid.high), row: typedNumber(grid.number) },
    gridType: grid.gridType || 'arithmetic',
    leverage: Number(grid.leverage) || 1,
    invest,
  };

/**
 * A new form, which begins with the grids of a bot that is created again or copied. Its stops were for other prices, and
 * what somebody else has put in says nothing about the user's money: only how that is spread, where it was `typed` already.
 */
export const hedgeOf = (order?: ExchangeOrder, typed = '', precision = 2): Hedge => {
  const { long, short, extra_margin: margin } = order?.exchangeGridV4FuturesHedgeGridOrder ?? {};
  const put = [long?.initQuoteAmount, short?.initQuoteAmount, margin].filter(isPositive);
  const whole = SafeDecimal.sum(0, ...put.map((sum) => sum ?? 0));
  const sumFor = (own?: Numeric) => {
    if (!order?.isPublished) return typedNumber(own);
    if (!isPositive(typed) || !isPositive(own)) return '';
    return new SafeDecimal(typed)
      .times(own)
      .div(whole)
      .toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN)
      .toFixed();
  };
  return {
    long: legFrom('long', long, sumFor(long?.initQuoteAmount)),
    short: legFrom('short', short, sumFor(short?.initQuoteAmount)),
    extraMargin: sumFor(margin),
  };
};
