import { CalculateUtils } from '@/futures/account/CalculateUtils';
import {
  availableBalanceIn,
  crossPositionsIn,
  type CustomAsset,
  type FuturesPosition,
} from '@/futures/account/customAsset';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { verifyRiskState } from '@/futures/open/manual/orderFundsChecks';
import type { FutureOrderRequest } from '@/futures/open/manual/verifyFuturesOrder';
import { unknownFigureError } from '@/futures/unknownFigureError';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { TradeValidator } from '@/order/submit/TradeValidator';

interface ReversalParams {
  position: FuturesPosition;
  symbol: ExchangeSymbol;
  asset: CustomAsset;
  latestPrice: Numeric;
  markPrice: Numeric;
  feeRate: Numeric;
  /** Maximum position value at the position's leverage, which a risen price can have exceeded. */
  maxNotional?: Numeric;
}

/** A market order with a quantity. */
export type SizedRequest = FutureOrderRequest & Required<Pick<FutureOrderRequest, 'amount'>>;

/** Share of the maximum position value that a reversal uses. The rest allows for price changes until the second order. */
const usedNotional = '0.99';

/** Quantity that the margin can pay for once the position is closed. `closingSide`: side of the order that closes it. */
const affordableQuantity = (
  { position, symbol, asset, latestPrice, markPrice, feeRate }: ReversalParams,
  quantity: SafeDecimal,
  closingSide: SizedRequest['side'],
): SafeDecimal => {
  const { quote } = symbol;
  // Virtual positions are those in the demo currency.
  const cross = crossPositionsIn([...asset.positions, ...asset.virtualPositions], quote);
  const sumOf = (name: 'unrealizedPnl' | 'initialMargin') =>
    cross.reduce((sum, crossPosition) => sum.plus(orNaN(crossPosition[name])), new SafeDecimal(0));
  // Closing an isolated position releases its own margin. The calculation expects that as a balance of the position.
  const ownMargin = {
    coin: quote,
    free: position.isolatedMargin ?? 'NaN',
    unrealized_pnl: position.unrealizedPnl ?? 'NaN',
  };
  // The largest affordable quantity for closing the position and opening the opposite one together.
  const totalQuantity = CalculateUtils.calcReverseMaxCanBuy({
    reverseQtyAbs: quantity,
    position: { ...position, currency: quote, balances: [ownMargin] },
    availableMargin: availableBalanceIn(asset, quote),
    totalUPNL: sumOf('unrealizedPnl'),
    totalInitMargin: sumOf('initialMargin'),
    markPrice,
    tradePrice: latestPrice,
    // Margin that each coin needs in addition, as a market order can be filled at a worse price.
    priceDiff: CalculateUtils.getPriceDiff({ latestPrice, orderSide: closingSide, markPrice }),
    feeRate,
  });
  return totalQuantity.minus(quantity);
};

/** Quantity that the leverage allows, which limits the value of a position. */
const quantityWithinLeverage = ({
  position,
  symbol,
  asset,
  latestPrice,
  markPrice,
  maxNotional = Infinity,
}: ReversalParams): SafeDecimal => {
  // In hedge mode, the second order increases the position in the other direction, if there is one.
  const other = asset.positionMap[symbol.symbol]?.find(
    ({ position_id }) => position_id !== position.position_id,
  );
  return new SafeDecimal(maxNotional)
    .times(usedNotional)
    .minus(new SafeDecimal(other ? orNaN(other.positionValue) : 0).abs())
    .div(SafeDecimal.max(latestPrice, markPrice));
};

/**
 * Two orders that reverse a position: the first closes it, the second opens one of the same size on the other side, or a smaller
 * one if the margin is insufficient, or the leverage allows no more. Throws if the opposite position can't be opened, as the first
 * order would otherwise close the position without a replacement.
 */
export const reverseRequests = (params: ReversalParams): [close: SizedRequest, open: SizedRequest] => {
  const { position, symbol, asset, latestPrice } = params;
  const { qty, ...closing } = closeOrderRequest(position);
  const close = { ...closing, amount: qty };
  const quantity = new SafeDecimal(position.positionQuantity).abs();
  if (quantity.isNaN()) throw unknownFigureError();
  verifyRiskState(asset);
  // The new position has the size of the old one, unless one of these two limits is lower.
  const affordable = affordableQuantity(params, quantity, close.side);
  const allowed = quantityWithinLeverage(params);
  // Checked before the margin: with `allowed` at 0, the error below would blame the margin instead of the leverage.
  if (allowed.lessThanOrEqualTo(0)) throw tradeError('TRADE_NOTIONAL_EXCEED_BASE');
  const openingQuantity = SafeDecimal.min(quantity, allowed, affordable).toDecimalPlaces(symbol.amount);
  // A limit is unknown.
  if (openingQuantity.isNaN()) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  if (!openingQuantity.greaterThan(0)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  // The exchange's limits for the size of an order.
  const exceededLimit = TradeValidator.getValidateMarketQty({
    symbol,
    value: openingQuantity,
    investSide: 'base',
    tradePrice: latestPrice,
    // Ignored for quantities in the base coin.
    leverage: 1,
  });
  if (exceededLimit) {
    // The position itself is large enough, but the margin only allows a smaller one.
    const isMarginShort =
      exceededLimit.errorType === 'tooSmall' && exceededLimit.val.lessThanOrEqualTo(quantity);
    throw isMarginShort ? tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN') : exceededLimit.error;
  }
  const reduceOnly = false;
  const open: SizedRequest = {
    symbol: symbol.symbol,
    type: 'MARKET_QTY',
    // Selling closes a long position and also opens a short one, so both orders have the same side.
    side: close.side,
    position_side: CalculateUtils.getPositionSide(asset.positionMode, reduceOnly, close.side),
    amount: openingQuantity.toFixed(),
  };
  return [close, open];
};
