import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { priceAtReturn, returnAtPrice } from './returnAtPrice';
import type { FeeRate } from '../pair/feeRates';
import type { LeverageTier } from '../pair/allLeverageTiers';
import type { CustomOrderSide } from '../terms/orders';
import type { SimpleFuturesOrder } from '../oneClick/oneClickOrder';
import {
  getEstimateCloseProfit,
  heldBy,
  investedIn,
  SimpleFuturesUtils,
} from '../oneClick/SimpleFuturesUtils';
import {
  convertTPOrSLParamsV3ToV2,
  convertTPSLParamsToV3,
  getAPITPSLParamsStr,
  isValidTPOrSL,
  toTPOrSLParamsV3,
  type TPOrSLParams,
  tpslValueShortcut,
} from '../oneClick/TPSLParams';

interface Fee {
  order: SimpleFuturesOrder;
  takerFee: Numeric;
}

/** What an order brings in all, closed at a price. */
const tpslPriceToProfit = (price: Numeric, { order, takerFee }: Fee): SafeDecimal =>
  getEstimateCloseProfit(order, { latestPrice: price, takerFeeRate: takerFee });

/** The position that counts, its average price, and what the order has gained beside it. */
const basisOf = (order: SimpleFuturesOrder) => {
  const signed = (quantity: SafeDecimal) => (order.side === 'BUY' ? quantity : quantity.negated());
  // An order that waits has no position yet, and one that has ended holds its result already: only the position counts.
  if (SimpleFuturesUtils.isWaitingOpenOrder(order)) {
    const price = new SafeDecimal(order.price);
    const value = new SafeDecimal(order.quote_invest).times(new SafeDecimal(order.leverage));
    return { price, quantity: price.isZero() ? price : signed(value.div(price)), gained: 0 };
  }
  if (SimpleFuturesUtils.isHistoryOrder(order)) {
    const price = order.history_position_avg_price ?? SimpleFuturesUtils.getHistoryPositionAVGPrice(order);
    const quantity = signed(new SafeDecimal(order.close_position?.total_qty).abs());
    return { price: new SafeDecimal(price), quantity, gained: 0 };
  }
  return {
    price: new SafeDecimal(order.active_position_avg_price),
    quantity: heldBy(order),
    gained: new SafeDecimal(order.quote_amount).minus(investedIn(order)),
  };
};

interface Profit {
  order: SimpleFuturesOrder;
  tpslProfit: Numeric;
  feeRate: Pick<FeeRate, 'taker'>;
}

/** The way back, as the user sees prices; 0 where nothing is held. */
const tpslProfitToPrice = ({ order, tpslProfit, feeRate }: Profit): SafeDecimal => {
  const { price, quantity, gained } = basisOf(order);
  if (quantity.isZero()) return new SafeDecimal(0);
  const real = new SafeDecimal(tpslProfit)
    .minus(gained)
    .plus(quantity.times(price))
    .div(quantity.minus(quantity.abs().times(feeRate.taker)));
  return new SafeDecimal(parsePriceForMode(real.toFixed(), order.symbolForUI, order.symbolMode));
};

const tpslPriceToProfitRate = (price: Numeric, about: Fee): SafeDecimal => {
  const invest = new SafeDecimal(about.order.quote_invest);
  return invest.isZero() ? invest : tpslPriceToProfit(price, about).div(invest);
};

const tpslProfitRateToPrice = ({
  tpslProfitRate,
  ...about
}: Omit<Profit, 'tpslProfit'> & { tpslProfitRate: Numeric }): SafeDecimal =>
  tpslProfitToPrice({
    ...about,
    tpslProfit: new SafeDecimal(about.order.quote_invest).times(tpslProfitRate),
  });

interface Opening {
  side: CustomOrderSide;
  /** At which the position will be opened. */
  triggerPrice: Numeric;
  leverage: Numeric;
}

/** The return of a position to be opened, all fees paid. */
const tpslPriceToProfitRate2 = ({
  price,
  side,
  triggerPrice,
  leverage,
  feeRate,
  mode = GridFuturesMode.normal,
}: Opening & { price: Numeric; feeRate: Numeric; mode?: GridFuturesMode }): SafeDecimal => {
  const entry = { leverage, fee: feeRate };
  const isLong = side === 'BUY';
  return mode === GridFuturesMode.coin_m
    ? returnAtPrice({ ...entry, isLong: !isLong, price }, triggerPrice)
    : returnAtPrice({ ...entry, isLong, price: triggerPrice }, price);
};

const tpslProfitRateToPrice2 = ({
  rate,
  side,
  triggerPrice,
  leverage,
  takerFee,
}: Opening & { rate: Numeric; takerFee: Numeric }): SafeDecimal =>
  priceAtReturn({ isLong: side === 'BUY', price: triggerPrice, leverage, fee: takerFee }, rate);

/** Where a return or a profit is reached, as the user sees prices; nothing for a trailing one. */
const priceOfSide = (
  order: SimpleFuturesOrder,
  side: TPOrSLParams,
  feeRate: Pick<FeeRate, 'taker'>,
): SafeDecimal | undefined => {
  const value = tpslValueShortcut(side);
  if (!value) return undefined;
  if (side.mode === 'simple_price') return new SafeDecimal(value);
  if (side.mode === 'simple_amount') return tpslProfitToPrice({ order, tpslProfit: value, feeRate });
  if (side.mode === 'simple_rate') return tpslProfitRateToPrice({ order, tpslProfitRate: value, feeRate });
  return undefined;
};

const getSlPrice = (order: SimpleFuturesOrder, feeRate: Pick<FeeRate, 'taker'>): SafeDecimal | undefined => {
  const loss = order.tp_sl_params_for_ui?.loss ?? order.tp_sl_params?.loss;
  return loss && priceOfSide(order, loss, feeRate);
};

/** Whether the position would be liquidated before its stop-loss fires. */
const isIncorrectSL = (order: SimpleFuturesOrder, feeRate: Pick<FeeRate, 'taker'>): boolean => {
  if (!SimpleFuturesUtils.checkSFOrderActive(order)) return false;
  const stop = getSlPrice(order, feeRate);
  const liquidation = new SafeDecimal(order.maint_price_for_ui ?? order.maint_price);
  if (!stop || liquidation.isZero()) return false;
  return order.sideForUI === 'BUY'
    ? stop.lessThanOrEqualTo(liquidation)
    : stop.greaterThanOrEqualTo(liquidation);
};

export interface InvestInfo {
  /** The margin under the position, in the quote coin. */
  invest: string;
  /** Money beside it that only keeps the position alive longer. */
  reverseMargin?: string;
}

/** At which return a new position is liquidated: exact for shorts, a little early for longs. */
const calcForcedLossRatio = ({
  investInfo,
  curLeverageRow,
  leverage,
}: {
  investInfo: InvestInfo;
  curLeverageRow: LeverageTier;
  leverage: Numeric;
}): SafeDecimal =>
  new SafeDecimal(investInfo.invest)
    .plus(new SafeDecimal(investInfo.reverseMargin))
    .plus(curLeverageRow.deduction)
    .div(investInfo.invest)
    .minus(new SafeDecimal(leverage).times(curLeverageRow.maintRate))
    .div(new SafeDecimal(curLeverageRow.maintRate).negated().minus(1));

/** With which the expected prices of listed settings are reckoned, whatever the user pays. */
const listedFee = { taker: '0.0002' };

const convertTPOrSLParamsToV3 = (
  side: TPOrSLParams | undefined,
  confType: 'profit' | 'loss',
  { id, order }: { id?: string; order?: SimpleFuturesOrder } = {},
) =>
  toTPOrSLParamsV3(side, confType, {
    id,
    positionQty: order?.position_qty,
    expectedPrice: order && ((set) => priceOfSide(order, set, listedFee)?.toFixed() ?? '0'),
  });

/** Prices, returns and profits of one-click take-profits and stop-losses: each from each. */
export const SimpleFuturesTPSLUtils = {
  tpslPriceToProfit,
  tpslProfitToPrice,
  tpslPriceToProfitRate,
  tpslProfitRateToPrice,
  tpslPriceToProfitRate2,
  tpslProfitRateToPrice2,
  getSlPrice,
  isIncorrectSL,
  calcForcedLossRatio,
  tpslValueShortcut,
  isValidTPOrSL,
  getAPITPSLParamsStr,
  convertTPOrSLParamsToV3,
  convertTPSLParamsToV3,
  convertTPOrSLParamsV3ToV2,
};
