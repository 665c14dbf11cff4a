/*
 * Turns a futures position round with two orders. Both requests are first calculated from the
 * position, the account and the prices passed in, which throws if no money is left for the other
 * side. They are then sent one after the other as a single change of that position. Nothing is
 * recalculated in between, so the second amount rests on the figures from before the close.
 */
import type { CreateOrderVerify } from '@/account/verification/order/createOrderWithVerify';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { CalculateUtils } from '../account/CalculateUtils';
import type { CustomAsset, FuturesPosition } from '../account/customAsset';
import { closeRequest, positionInWork } from './closePositions';
import { confirmHeldOrder, type CreatedOrder, findFuturesOrder, postCustomOrder } from './createFutureOrder';
import { tradeError } from './tradeErrors';
import type { FutureOrderRequest } from './verifyFuturesOrder';

interface Reversed {
  position: FuturesPosition;
  symbol: ExchangeSymbol;
  asset: CustomAsset;
  latestPrice: Numeric;
  markPrice: Numeric;
}

/** What turns a position round: an order that closes it, and one that opens as much on the other side, if money allows. */
export const reverseRequests = ({
  position,
  symbol,
  asset,
  latestPrice,
  markPrice,
}: Reversed): [close: FutureOrderRequest, open: FutureOrderRequest] => {
  const { qty, ...closing } = closeRequest(position);
  const close = { ...closing, amount: qty };
  // The sign is dropped here, as the direction is given by `close.side`.
  const quantity = new SafeDecimal(position.positionQuantity).abs();
  const { quote } = symbol;
  // Only cross positions with the same quote coin count towards the two totals below. Isolated
  // ones are left out.
  const cross = asset.positions.filter(
    ({ isolated_mode, symbol: other }) => isolated_mode === 'CROSS' && other.endsWith(`/${quote}`),
  );
  const sumOf = (name: 'unrealizedPnl' | 'initialMargin') =>
    cross.reduce((sum, held) => sum.plus(held[name] ?? 0), new SafeDecimal(0));
  const most = CalculateUtils.calcReverseMaxCanBuy({
    position: {
      ...position,
      currency: quote,
      balances: [
        { coin: quote, free: position.isolatedMargin ?? '0', unrealized_pnl: position.unrealizedPnl ?? '0' },
      ],
    },
    markPrice,
    tradePrice: latestPrice,
    availableMargin: asset.balanceMap[quote]?.available ?? 0,
    reverseQtyAbs: quantity,
    totalUPNL: sumOf('unrealizedPnl'),
    totalInitMargin: sumOf('initialMargin'),
    priceDiff: CalculateUtils.getPriceDiff({ latestPrice, orderSide: close.side, markPrice }),
  });
  // The limit covers closing and opening together, so the closed quantity is subtracted first. For
  // a position of 2 and a limit of 3.5, min(2, 1.5) opens 1.5; with a limit of 5, it opens the
  // full 2.
  const opened = SafeDecimal.min(quantity, most.minus(quantity)).toDecimalPlaces(symbol.amount);
  // A limit at or below the position's quantity ends here, before anything is sent, so the
  // position stays as it is.
  if (!opened.greaterThan(0)) throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  // Both orders have the same side: a sale that closes a long position is followed by a sale that
  // opens a short one.
  const open: FutureOrderRequest = {
    symbol: symbol.symbol,
    type: 'MARKET_QTY',
    side: close.side,
    position_side: CalculateUtils.getPositionSide(asset.positionMode, false, close.side),
    confirmed_sensitive: true,
    amount: opened.toFixed(),
  };
  return [close, open];
};

/** The second order goes out once the first is accepted: only then its money is free. */
export const reverseWithRequest = (
  positionId: string,
  requests: ReturnType<typeof reverseRequests>,
  verify: CreateOrderVerify,
  tell: (end: End<CreatedOrder>) => void = tellEnd(),
): Promise<End<CreatedOrder>> =>
  change({
    thing: positionInWork(positionId),
    what: 'reverse',
    choice: requests,
    steps: async ([close, open], { send }) => {
      const find = (once: string) => findFuturesOrder(once, open.symbol);
      // If this throws, the second order is never sent.
      await send((once) => postCustomOrder(close, once), find);
      return send(
        (once, txnID) => postCustomOrder({ ...open, txn_id: txnID ?? '' }, once),
        find,
        confirmHeldOrder(verify),
      );
    },
    tell,
  });
