import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { fetchPosition, positionClosedError } from '@/futures/account/livePosition';
import { useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { exitTargetOf, toExit } from '@/futures/exits/exitOrders';
import { useOrderPositionToExit, useManualPositionToExit } from '@/futures/exits/manualPositionToExit';
import { closedQuantityOf, unfilledOrOpenQuantityOf } from '@/futures/open/manual/affectedPositions';
import { type CustomFuturesOrder, refreshCustomOrders, useCustomOrders } from '@/futures/orders/customOrders';
import { useExitsOfPosition, useTPSLByOrderId } from '@/futures/orders/liveTriggers';
import { fetchOpenOrder } from '@/futures/orders/requireOpenOrders';
import { useOrderLiquidation } from '@/futures/orders/useOrderLiquidation';
import { openPositionSheet, type PositionFormProps } from '@/futures/screens/positions/positionSheet';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { WithoutUnknowns } from '@/order/terms';
import { ManualExits } from './ManualExits';

// Sheets for the take-profit and stop-loss of manual positions and orders, together called exits. An order's exits close the
// position that it will open.

const PositionExits = ({ position, onDone }: PositionFormProps) => {
  const { position_id: positionId, position_side: positionSide, symbol } = position;
  const { isKnown, tpOrders, slOrders } = useExitsOfPosition(positionId);
  return (
    <ManualExits
      target={{ symbol, positionSide, positionId }}
      positionToExit={useManualPositionToExit(position)}
      onRetry={refreshAccountDetail}
      existingExits={isKnown ? [...tpOrders, ...slOrders].map(toExit) : undefined}
      fetchQuantity={async () => {
        const latest = await fetchPosition(positionId);
        if (!latest) throw positionClosedError();
        return new SafeDecimal(latest.positionQuantity).abs();
      }}
      onDone={onDone}
    />
  );
};

export const openExitSheet = (position: FuturesPosition) => openPositionSheet(position, PositionExits);

interface OrderProps {
  order: WithoutUnknowns<CustomFuturesOrder>;
  onDone: () => void;
}

const OrderExits = ({ order, onDone }: OrderProps) => {
  const { id: orderId, symbol, side, type, price, qty: orderQuantity, filled } = order;
  const pair = useSymbolWithDefault(symbol);
  const hasLimit = type === 'LIMIT' || type === 'POST';
  const { isKnown, exits } = useTPSLByOrderId(orderId);
  const leverage = useFuturesSymbolTradeInfo(symbol)?.leverage;
  // The server may omit `filled` before the first fill.
  const filledQuantity = Number(filled) > 0 ? filled : 0;
  /** Without a filled part that was closed since: 4 of an order for 5 that has filled 2, of which 1 was closed. */
  const unfilledOrOpenQuantity = usePartOfUserValue(customAssets, (asset) => {
    if (!asset || !filledQuantity) return orderQuantity;
    return unfilledOrOpenQuantityOf(asset, { symbol: pair, side, quantity: orderQuantity, filled }).toFixed();
  });
  /** The part of it that will only close an opposite position, so that it needs no exits. */
  const quantityClosingOpposite = usePartOfUserValue(customAssets, (asset) => {
    const unfilledQuantity = new SafeDecimal(orderQuantity).minus(filledQuantity);
    return asset && closedQuantityOf(asset, { symbol: pair, side, quantity: unfilledQuantity }).toFixed();
  });
  const positionToExit = useOrderPositionToExit({
    symbol,
    side,
    // The exits close `quantity` minus `closing`.
    quantity: unfilledOrOpenQuantity,
    closing: quantityClosingOpposite,
    investSide: 'base',
    leverage: leverage ?? Number.NaN,
    price,
    isPlaced: true,
    liquidation: useOrderLiquidation(order),
  });
  // If the server omits a limit order's price, `ManualExits` offers to load it again instead of showing the form.
  const isEntryPriceUnknown = hasLimit && !Number(price);
  return (
    <ManualExits
      target={exitTargetOf(order, { orderId })}
      positionToExit={isEntryPriceUnknown ? undefined : positionToExit}
      onRetry={refreshCustomOrders}
      existingExits={isKnown ? exits.map(toExit) : undefined}
      fetchQuantity={async () => new SafeDecimal((await fetchOpenOrder(order)).qty)}
      onDone={onDone}
    />
  );
};

/** Exits of an open order. If it is filled or cancelled while the sheet is open, a text replaces the form. */
const OrderExitSheet = ({ order: displayedOrder, onDone }: OrderProps) => {
  const st = useStr();
  const orders = useCustomOrders();
  const order = orders ? orders.find(({ id }) => id === displayedOrder.id) : displayedOrder;
  const { side, position_side, type } = displayedOrder;
  // In the list of orders, these fields can be "unknown". The sheet only opens with known values, and they never change.
  if (order) return <OrderExits order={{ ...order, side, position_side, type }} onDone={onDone} />;
  return (
    <SheetFrame title={st('exits_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('orders_gone')}
    </SheetFrame>
  );
};

/** Opens the sheet for exits of the position that an order will open. */
export const openOrderExitSheet = (order: OrderProps['order']) => {
  const close = openSheet(<OrderExitSheet order={order} onDone={() => close()} />);
};
