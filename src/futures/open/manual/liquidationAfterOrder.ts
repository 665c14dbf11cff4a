import type { FuturesPosition } from '@/futures/account/customAsset';
import { calcuLiquidationPrice } from '@/futures/pair/liquidationPrice';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { affectedPositions, positionSizeOf } from './affectedPositions';
import { crossBalance } from './crossBalance';
import type { PricedOrder, TradeTerms } from './orderTerms';

interface OrderParts {
  /** Quantity that opens or increases a position. */
  opening: SafeDecimal;
  /** Quantity that closes the opposite position first. */
  closing: SafeDecimal;
  /** Margin for the opening part, in the quote coin. */
  margin: SafeDecimal;
  /** Fee for both parts, in the quote coin. */
  fee: SafeDecimal;
}

/**
 * The position that an order leads to: `existing` before the order, of which it leaves `keptQuantity`. `hedge` is a position in the
 * opposite direction that stays open beside it. `closed` is the `opposite` position if the order closes it first, as in one-way
 * mode. Otherwise it is undefined.
 */
const resultingPosition = (
  { sameSide, opposite, closed }: ReturnType<typeof affectedPositions>,
  side: PricedOrder['side'],
  { opening, closing }: Pick<OrderParts, 'opening' | 'closing'>,
) => {
  if (opening.greaterThan(0))
    return {
      isLong: side === 'BUY',
      existing: sameSide,
      keptQuantity: positionSizeOf(sameSide),
      hedge: closed ? undefined : opposite,
    };
  // The order only closes, so a part of the opposite position is left.
  return {
    isLong: side === 'SELL',
    existing: closed,
    keptQuantity: positionSizeOf(closed).minus(closing),
    hedge: sameSide,
  };
};

/** Profit of closing a part of a position, before fees. */
const closedProfitOf = (
  { avgPrice, positionQuantity }: FuturesPosition,
  closing: SafeDecimal,
  price: SafeDecimal,
) => {
  const longProfit = price.minus(avgPrice).times(closing);
  const isShort = Number(positionQuantity) < 0;
  return longProfit.times(isShort ? -1 : 1);
};

/**
 * Liquidation price of the position that an order leads to: a new or increased one, or what is left of the opposite one. 0 if there
 * is none, NaN while unknown.
 */
export const liquidationPriceAfter = (
  order: PricedOrder,
  { asset, settings, tiers, fee: rates }: TradeTerms,
  { opening, closing, margin, fee }: OrderParts,
): SafeDecimal => {
  const { side, tradePrice } = order;
  const zero = new SafeDecimal(0);
  const positions = affectedPositions(asset, order);
  const { isLong, existing, keptQuantity, hedge } = resultingPosition(positions, side, { opening, closing });
  const newQuantity = keptQuantity.plus(opening);
  if (newQuantity.isNaN()) return newQuantity;
  if (!newQuantity.greaterThan(0)) return zero;

  const openedValue = opening.times(tradePrice);
  const keptValue = keptQuantity.times(existing?.avgPrice ?? 0);
  const shared = {
    leverageConfigs: tiers.rows,
    position: newQuantity,
    avgPrice: keptValue.plus(openedValue).div(newQuantity),
    side: isLong ? 'long' : 'short',
  } as const;

  if (settings.marginType === 'CROSS') {
    const closedProfit = positions.closed ? closedProfitOf(positions.closed, closing, tradePrice) : zero;
    return calcuLiquidationPrice({
      ...shared,
      assets: crossBalance(asset, order).plus(closedProfit),
      otherSpending: fee,
      // Cross positions share the balance.
      opposite: hedge && { quantity: hedge.positionQuantity, avgPrice: hedge.avgPrice },
    });
  }
  // Closing a part of an isolated position releases the same part of its margin.
  const keptMargin = existing
    ? keptQuantity.times(orNaN(existing.isolatedMargin)).div(positionSizeOf(existing))
    : zero;
  return calcuLiquidationPrice({
    ...shared,
    assets: margin.plus(keptMargin),
    // The margin of an isolated position only pays the fee for opening it.
    otherSpending: openedValue.times(rates[order.feeType]),
  });
};
