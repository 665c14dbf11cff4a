import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { FuturePositionSide } from '../terms/orders';
import type { TriggerType } from '../terms/triggers';
import { type Entry, priceAtReturn, returnAtPrice } from './returnAtPrice';
import type { FutureTriggerOrder } from '../orders/triggerOrder';

/** Take-profit or stop-loss. */
export type ExitMode = 'tp' | 'sl';

/** A position, or the one that an order would open. */
export interface PositionInput {
  position_side: FuturePositionSide;
  leverage?: Numeric;
  avgPrice: Numeric;
  /** Above 0 for a long position. */
  positionQuantity: Numeric;
  /** How much of it is closed, without a sign; all of it when missing. */
  closeQty?: Numeric;
  /** Decimals of the margin's coin. */
  currencyPrecision?: number;
  /** 0.0005 is 0.05 %. Without it, no fee is counted. */
  takerFee?: Numeric;
}

interface Sided {
  side: FuturePositionSide;
  mode: ExitMode;
  leverage?: Numeric;
  avgPrice: Numeric;
  takerFee?: Numeric;
}

const entryOf = ({ side, avgPrice, leverage, takerFee }: Sided): Entry => ({
  isLong: side === 'LONG',
  price: avgPrice,
  leverage: Number(leverage) > 0 ? (leverage ?? 1) : 1,
  fee: takerFee,
});
/** Users type a stop-loss as a loss, without a sign. */
const signOf = (mode: ExitMode) => (mode === 'tp' ? 1 : -1);

/** The trigger price for a return on the margin: 10 is 10 %. */
const getTPSLPrice = ({ percent, ...position }: Sided & { percent: Numeric }): string =>
  priceAtReturn(entryOf(position), new SafeDecimal(percent).times(signOf(position.mode)).div(100)).toFixed();

/** The way back. A gain is never told too large, and a loss never too small. */
const getTPSLPercent = ({ price, ...position }: Sided & { price: Numeric }): number => {
  const at = new SafeDecimal(price);
  if (!at.greaterThan(0) || !new SafeDecimal(position.avgPrice).greaterThan(0)) return 0;
  const isAhead = at.greaterThanOrEqualTo(position.avgPrice) === (position.side === 'LONG');
  return returnAtPrice(entryOf(position), at)
    .times(signOf(position.mode))
    .times(100)
    .toDecimalPlaces(2, isAhead ? SafeDecimal.ROUND_FLOOR : SafeDecimal.ROUND_CEIL)
    .toNumber();
};

type Closed = Pick<
  PositionInput,
  'avgPrice' | 'positionQuantity' | 'closeQty' | 'currencyPrecision' | 'takerFee'
>;

/** What is closed, with the sign of the position. */
const closedQuantity = ({ positionQuantity, closeQty }: Closed): SafeDecimal => {
  const held = new SafeDecimal(positionQuantity);
  if (closeQty === undefined || closeQty === '') return held;
  return new SafeDecimal(closeQty).abs().times(held.greaterThan(0) ? 1 : -1);
};
/** Opening and closing, both reckoned at the price of the opening. */
const feesOf = (position: Closed): SafeDecimal =>
  closedQuantity(position).abs().times(position.avgPrice).times(new SafeDecimal(position.takerFee).times(2));

/** What closing at a price brings, in the coin of the margin. */
const getTPSLProfit = ({ price, ...position }: Closed & { price: Numeric }): string => {
  const places = position.currencyPrecision ?? 2;
  return new SafeDecimal(price)
    .minus(position.avgPrice)
    .times(closedQuantity(position))
    .toDecimalPlaces(places, SafeDecimal.ROUND_FLOOR)
    .minus(feesOf(position))
    .toFixed(places, SafeDecimal.ROUND_FLOOR);
};

/** The price at which closing brings that much; nothing while there is nothing to close. */
const getTPSLTriggerPriceWithPnl = (position: Closed, pnl: Numeric): string => {
  const quantity = closedQuantity(position);
  if (quantity.isZero()) return '';
  return new SafeDecimal(pnl).plus(feesOf(position)).div(quantity).plus(position.avgPrice).toFixed();
};

const leveraged = (position: PositionInput, mode: ExitMode): Sided => ({
  ...position,
  side: position.position_side,
  mode,
});
const plain = ({ position_side, avgPrice }: PositionInput, mode: ExitMode): Sided => ({
  side: position_side,
  avgPrice,
  mode,
});

const getTriggerType = (mode: ExitMode, side: FuturePositionSide): TriggerType =>
  (mode === 'tp') === (side === 'LONG') ? 'GREATER_EQUAL' : 'LESS_EQUAL';

/** Nothing for orders that neither take a profit nor stop a loss, such as trailing stops. */
const getOrderTPSLMode = ({
  position_side,
  trigger_type,
}: Pick<FutureTriggerOrder, 'position_side' | 'trigger_type'>): ExitMode | undefined =>
  position_side === 'BOTH'
    ? undefined
    : (['tp', 'sl'] as const).find((mode) => getTriggerType(mode, position_side) === trigger_type);

/** Trigger prices, returns and profits of a take-profit or stop-loss: each from each. */
export const TPSLUtils = {
  getTPSLPrice,
  getTPSLPercent,
  getTPSLProfit,
  getTPSLTriggerPriceWithPnl,
  getEstPnl: ({ position, triggerPrice }: { position: PositionInput; triggerPrice: Numeric }) =>
    getTPSLProfit({ ...position, price: triggerPrice }),
  getPercent: (position: PositionInput, price: Numeric, mode: ExitMode) =>
    getTPSLPercent({ ...leveraged(position, mode), price }),
  getTriggerPrice: (position: PositionInput, percent: Numeric, mode: ExitMode) =>
    getTPSLPrice({ ...leveraged(position, mode), percent }),
  /** How far the price itself has to move, in percent. */
  getPercent2: (position: PositionInput, price: Numeric, mode: ExitMode) =>
    getTPSLPercent({ ...plain(position, mode), price }),
  getTriggerPrice2: (position: PositionInput, percent: Numeric, mode: ExitMode) =>
    getTPSLPrice({ ...plain(position, mode), percent }),
  getTriggerType,
  getOrderTPSLMode,
  /** "+12.5%" beside a gain, "-3%" beside a loss. */
  formatProfitPercent: (percent: Numeric, increase: boolean) =>
    NumberCommonUtils.toPercent(new SafeDecimal(percent).abs().times(increase ? 1 : -1), true, true),
};
