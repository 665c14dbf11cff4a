import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TPSLMode } from '../terms/oneClick';
import { type CustomOrderSide, oppositeOf } from '../terms/orders';
import type { SimpleFuturesOrder } from '../oneClick/oneClickOrder';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';

/** What a take-profit or stop-loss may be, in the unit of its mode. */
export interface TPSLLimit {
  /** "inside" unless it says else: then the value must not lie between the two. */
  type?: string;
  min?: SafeDecimal;
  max?: SafeDecimal;
}

/** The smallest return that is shown: 0.01 %. */
const leastReturn = new SafeDecimal('0.0001');

abstract class TPSLLimiter<Params> {
  readonly params: Params;

  constructor(params: Params) {
    this.params = params;
  }

  abstract valueOf(): TPSLLimit;
}

export interface OpeningParams {
  investInfo: InvestInfo;
  /** How close a stop-loss may come to the liquidation price, as a part of that. */
  offsetLimit?: Numeric;
  leverageD: SafeDecimal;
  forcedLossRatio?: SafeDecimal;
  takerFee: SafeDecimal;
  /** At which the position will be opened, as the user sees it. */
  triggerPrice: string;
  priceByRateSide: CustomOrderSide;
  symbolMode?: GridFuturesMode;
  mode: TPSLMode;
}

export const SFTPSLLimiterUtils = {
  profitRateToPriceParams: (
    params: Pick<OpeningParams, 'triggerPrice' | 'takerFee' | 'leverageD' | 'priceByRateSide'>,
    rate: Numeric,
  ) => ({
    takerFee: params.takerFee.toNumber(),
    leverage: params.leverageD.toNumber(),
    rate,
    side: params.priceByRateSide,
    triggerPrice: params.triggerPrice,
  }),
};

const invert = (price: Numeric) => new SafeDecimal(1).div(price);

/** At which price, as the user sees it, a new position has brought a return. */
export const priceAtRate = (
  params: Pick<OpeningParams, 'triggerPrice' | 'takerFee' | 'leverageD' | 'priceByRateSide' | 'symbolMode'>,
  rate: Numeric,
): SafeDecimal => {
  const { tpslProfitRateToPrice2 } = SimpleFuturesTPSLUtils;
  const wanted = SFTPSLLimiterUtils.profitRateToPriceParams(params, rate);
  if (params.symbolMode !== GridFuturesMode.coin_m) return tpslProfitRateToPrice2(wanted);
  const side = oppositeOf(wanted.side);
  return invert(
    tpslProfitRateToPrice2({ ...wanted, side, triggerPrice: invert(params.triggerPrice).toFixed() }),
  );
};

/** A rate's band in the unit of the mode that isn't a price. */
const inUnitOf = ({ mode, investInfo }: OpeningParams, { min, max }: TPSLLimit): TPSLLimit => {
  const unit = mode === 'simple_amount' ? investInfo.invest : 1;
  return { min: min?.times(unit), max: max?.times(unit) };
};

/** How far a trailing one may turn. */
const turns: TPSLLimit = { min: leastReturn, max: new SafeDecimal(1) };

/** A take-profit lies where the position gains. */
export class OpenTP extends TPSLLimiter<OpeningParams> {
  valueOf(): TPSLLimit {
    const { mode, triggerPrice, priceByRateSide } = this.params;
    if (mode === 'simple_trailing') return turns;
    if (mode !== 'simple_price') return inUnitOf(this.params, { min: leastReturn });
    if (!(Number(triggerPrice) > 0)) return {};
    const opening = new SafeDecimal(triggerPrice);
    return priceByRateSide === 'BUY' ? { min: opening } : { max: opening };
  }
}

/** A stop-loss lies where the position loses, and fires before the exchange would liquidate it. */
export class OpenSL extends TPSLLimiter<OpeningParams> {
  valueOf(): TPSLLimit {
    const { mode, triggerPrice, priceByRateSide, leverageD, takerFee, symbolMode } = this.params;
    if (mode === 'simple_trailing') return turns;
    const last = this.lastPrice();
    if (mode !== 'simple_price') {
      const about = { side: priceByRateSide, triggerPrice, leverage: leverageD, feeRate: takerFee };
      const min =
        last && SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({ ...about, price: last, mode: symbolMode });
      return inUnitOf(this.params, { min, max: leastReturn.negated() });
    }
    if (!(Number(triggerPrice) > 0)) return {};
    const opening = new SafeDecimal(triggerPrice);
    return priceByRateSide === 'BUY' ? { min: last, max: opening } : { min: opening, max: last };
  }

  /** The furthest price that is still safe; nothing while it isn't known, or where nothing can be lost so far. */
  private lastPrice(): SafeDecimal | undefined {
    const { forcedLossRatio, offsetLimit, priceByRateSide, triggerPrice } = this.params;
    if (!forcedLossRatio || !(Number(triggerPrice) > 0)) return undefined;
    const liquidation = priceAtRate(this.params, forcedLossRatio);
    return liquidation.greaterThan(0) ? awayFrom(liquidation, priceByRateSide, offsetLimit) : undefined;
  }
}

/** A price a little on the safe side of a liquidation price. */
const awayFrom = (liquidation: SafeDecimal, side: CustomOrderSide, offset: Numeric = 0): SafeDecimal =>
  liquidation.times(new SafeDecimal(offset).times(side === 'BUY' ? 1 : -1).plus(1));

export interface ActiveParams {
  order: SimpleFuturesOrder;
  mode: TPSLMode;
  /** The pair's own price. */
  curPrice?: Numeric;
  takerFee: Numeric;
  offsetLimit?: Numeric;
}

/** A price of the pair, as the order's mode counts it. */
const inModeOf = ({ mode, order, takerFee }: ActiveParams, price: Numeric): SafeDecimal =>
  mode === 'simple_amount'
    ? SimpleFuturesTPSLUtils.tpslPriceToProfit(price, { order, takerFee })
    : SimpleFuturesTPSLUtils.tpslPriceToProfitRate(price, { order, takerFee });

const shownPrice = ({ order, curPrice }: ActiveParams): SafeDecimal =>
  new SafeDecimal(
    parsePriceForMode(new SafeDecimal(curPrice).toFixed(), order.symbolForUI, order.symbolMode),
  );

/** What the position brings now is the least that a take-profit can wait for. */
export class ActiveTP extends TPSLLimiter<ActiveParams> {
  valueOf(): TPSLLimit {
    const { mode, order, curPrice } = this.params;
    if (mode === 'simple_trailing') return turns;
    if (!(Number(curPrice) > 0)) return {};
    if (mode !== 'simple_price') return { min: inModeOf(this.params, curPrice ?? 0) };
    const current = shownPrice(this.params);
    return order.sideForUI === 'BUY' ? { min: current } : { max: current };
  }
}

/** Between the liquidation price, a little on its safe side, and the current price. */
export class ActiveSL extends TPSLLimiter<ActiveParams> {
  valueOf(): TPSLLimit {
    const { mode, order, offsetLimit } = this.params;
    if (mode === 'simple_trailing') return turns;
    const isPrice = mode === 'simple_price';
    const side = isPrice ? order.sideForUI : order.side;
    const liquidation = new SafeDecimal((isPrice && order.maint_price_for_ui) || order.maint_price);
    // Whether there is a profit to secure is known with the price only.
    const isKnown = Number(this.params.curPrice) > 0;
    const curPrice = isKnown ? this.params.curPrice : order.active_position_avg_price;
    const high = isPrice ? shownPrice({ ...this.params, curPrice }) : new SafeDecimal(curPrice);
    const low = liquidation.greaterThan(0) ? awayFrom(liquidation, side, offsetLimit) : furthest(side, high);
    if (!isPrice) return { min: inModeOf(this.params, low), max: inModeOf(this.params, high) };
    return side === 'BUY' ? { min: low, max: high } : { min: high, max: low };
  }
}

/** Where nothing is liquidated, any price will do. */
const furthest = (side: CustomOrderSide, current: SafeDecimal): SafeDecimal => {
  if (side === 'BUY') return current.isZero() ? new SafeDecimal('0.00000001') : current.times('0.00001');
  return current.isZero() ? new SafeDecimal(Number.MAX_VALUE) : current.times(100);
};
