import { firstValueFrom } from 'rxjs';
import { onTestFinished } from 'vitest';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition } from '@/futures/account/livePosition';
import {
  setSymbolMarginType,
  symbolSettingsOf,
  updateFutureLeverageV2,
} from '@/futures/account/symbolSettings';
import type { Exit } from '@/futures/exits/exit';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { hasNoUnknownValues } from '@/order/terms';

// Tools for tests with manual futures trading, in which the user has one position for each pair. All of them use the same pair.

/** Replaces the notice about the outcome. */
export const silently = () => {};
export const pair = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
export const { symbol } = pair;

/** Subscribes to the account, as all pages with positions do. */
export const watchAccount = () => {
  const watching = customAssets.values$.subscribe();
  onTestFinished(() => watching.unsubscribe());
};

// Orders

/** Places an order: by default, buys at the market price. */
export const place = (order: Data) =>
  firstValueFrom(
    postCustomOrder({ symbol, side: 'BUY', position_side: 'BOTH', type: 'MARKET_QTY', ...order }),
  );

const openOrders = async () => (await firstValueFrom(getActiveOrders({ symbol }))).rows;
export const latestOrder = async () => {
  const [order] = await openOrders();
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};
export const cancelAllOrders = async () => {
  for (const order of await openOrders()) await cancelOrder(order, silently);
};

// Trigger orders: the exchange places them once the price has reached a limit. Each take-profit and stop-loss is one, too.

export const pendingTriggers = () => firstValueFrom(queryPendingTriggers(symbol));
/** The prices and sizes of all pending trigger orders. */
export const readTriggers = async () =>
  (await pendingTriggers()).map(({ trigger_price, amount, callback_value }) => ({
    trigger_price,
    amount,
    callback_value,
  }));
export const cancelAllTriggers = async () => {
  for (const trigger of await pendingTriggers()) await cancelTriggerOrder(trigger, silently);
};
export const stopLossAt = (price: string): Exit => ({ mode: 'sl', by: 'price', value: price });

// The position

const latestPosition = async () => {
  const rows = await fetchFuturesListForTests('/account', 'positions');
  const row = rows.find((position) => position.symbol === symbol);
  return row && fetchPosition(String(row.position_id));
};
export const requirePosition = async () => {
  const position = await latestPosition();
  if (!position) throw new Error('There is no position');
  return position;
};
/** In bitcoins. Positive for a long position, negative for a short one, 0 without a position. */
export const openQuantity = async () => new SafeDecimal((await latestPosition())?.positionQuantity ?? 0);
const closePosition = async () => {
  const quantity = await openQuantity();
  if (!quantity.isZero())
    await place({ side: quantity.greaterThan(0) ? 'SELL' : 'BUY', amount: quantity.abs().toFixed() });
};
/** Opens a position of 0.03 bitcoins, and closes what is left of an earlier one. */
export const startPosition = async () => {
  watchAccount();
  await closePosition();
  await place({ amount: '0.03' });
};
/** The values of a position after 10 USDT of its margin were withdrawn. */
export const withMarginWithdrawn = (before: object) => ({
  ...before,
  margin: new SafeDecimal((before as { margin: number }).margin).minus(10).toNumber(),
});

// Settings of the pair

export const readSettings = () => queries.fetch({ ...symbolSettingsOf(symbol), staleTime: 0 });
export const changeLeverage = (leverage: number) => updateFutureLeverageV2({ symbol, leverage }, silently);
export const setMarginMode = (mode: 'CROSS' | 'ISOLATED') => setSymbolMarginType({ symbol, mode }, silently);
export const resetMarginMode = async () => {
  // The mode can't be changed while the pair has a position or open orders.
  await closePosition();
  await cancelAllOrders();
  await cancelAllTriggers();
  await setMarginMode('CROSS');
};
