/*
 * Runs the same edit on two limit orders while the maintenance check is mocked to report every
 * pair as under maintenance. The outcome depends on whether the order opens or closes a position,
 * so a long position has to exist before the sale is placed.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { editOrder } from '@/futures/orders/editOrder';
import type { CustomOrderRequest } from '@/futures/orders/manualOrder';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import {
  editDialogs,
  fetchOpenOrders,
  ownQuantity,
  priceAt,
  startSandboxForEachTest,
  symbol,
  trade,
} from './ordersForTests';

startSandboxForEachTest();

/** Places a limit order at a fraction of the initial price, and then raises its price by 1 %. */
const placeAndEdit = async (
  order: Pick<CustomOrderRequest, 'side' | 'position_side'>,
  priceFraction: number,
) => {
  const request = {
    symbol: symbol.symbol,
    type: 'LIMIT',
    price: priceAt(priceFraction),
    amount: ownQuantity,
    ...order,
  };
  const { id } = await firstValueFrom(postCustomOrder(request));
  const placed = (await fetchOpenOrders()).find((one) => one.id === id);
  if (!placed) throw new Error('There is no order');
  // 0.9 becomes 0.909 and 1.1 becomes 1.111: the purchase stays below the initial price and the
  // sale above it, so neither fills through the edit.
  const changes = { price: priceAt(priceFraction * 1.01), amount: ownQuantity };
  return editOrder(placed, changes, symbol, editDialogs);
};

test('an order is not cancelled to edit it while its pair is under maintenance, unless it closes a position', async () => {
  vi.spyOn(SymbolMaintainUtils, 'isMaintain').mockReturnValue(true);
  // Opens the long position that the sale below closes.
  await trade('BUY');
  expect(await placeAndEdit({ side: 'BUY', position_side: 'BOTH' }, 0.9)).toMatchObject({
    status: 'rejected',
    done: 0,
  });
  expect(await placeAndEdit({ side: 'SELL', position_side: 'LONG' }, 1.1)).toMatchObject({
    status: 'accepted',
  });
  // The rejected purchase is still open, next to the edited sale.
  expect(await fetchOpenOrders()).toHaveLength(2);
});
