import { firstValueFrom, NEVER, of } from 'rxjs';
import { createFollowUp, type FollowUpHandler } from '@/change/recovery/followUps';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { fetchPosition } from '@/futures/account/livePosition';
import type { Exit } from '@/futures/exits/exit';
import { exitsFollowUp } from '@/futures/exits/exitsFollowUp';
import { setManualExits } from '@/futures/exits/setManualExits';
import { createFutureOrder } from '@/futures/open/manual/createFutureOrder';
import { distantOrderForTests } from '@/futures/open/manual/distantOrderForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { hasNoUnknownValues } from '@/order/terms';

// Futures orders for tests that restart the app. Take-profits and stop-losses ("exits") are trigger orders on the server.

export const pair = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5 });
/** Creates a trigger order. With "?", the prefix matches no other requests. */
export const createTriggerPath = '/futureApiHostV2/smart_trigger?';
export const stopLoss = { mode: 'sl', by: 'price', value: '38000' } as const;

export const readOpenOrders = () => fetchFuturesListForTests('/orders/active', 'orders');
export const readPositions = () => fetchFuturesListForTests('/account', 'positions');
export const readTriggers = () => firstValueFrom(queryPendingTriggers(pair.symbol));
export const readTriggerPrices = async () =>
  (await readTriggers()).map(({ trigger_price }) => Number(trigger_price));

/** Places an order as the app's form does. By default, it stays open. */
export const placeWithExits = (exits: readonly Exit[], order = distantOrderForTests(pair)) =>
  createFutureOrder(order, {
    // Only large orders need a verification.
    askUserToVerify: () => NEVER,
    confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
    followUp: (form) => createFollowUp(exitsFollowUp, { placed: { as: 'order', form }, exits }),
    onOutcome: () => {},
  });

/** Places an order without exits, which stays open. */
export const placeLimitOrder = () =>
  firstValueFrom(
    postCustomOrder({
      symbol: pair.symbol,
      side: 'BUY',
      position_side: 'BOTH',
      type: 'LIMIT',
      price: '40000',
      amount: '0.01',
    }),
  );

export const readLatestOrder = async () => {
  const [order] = (await firstValueFrom(getActiveOrders({ symbol: pair.symbol }))).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};

/** Sets the stop-loss of an open order, as another device does. */
export const setStopOfOrder = (orderId: string, value: string) =>
  setManualExits({ symbol: pair.symbol, positionSide: 'LONG', orderId }, [
    { ...stopLoss, value, quantity: '0.01' },
  ]);

/** Opens a long position of 0.02 BTC. */
export const openLong = async () => {
  const order = { symbol: pair.symbol, side: 'BUY', position_side: 'BOTH' } as const;
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.02' }));
  const [row] = await readPositions();
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};

/** Runs a follow-up as after a restart, when the app has found its request. */
export const runLate = <Data, Reply>(
  handler: FollowUpHandler<Data, Reply>,
  data: Data,
  { reply }: { reply: Reply },
) =>
  handler.run?.(data, {
    reply,
    since: 0,
    isLate: true,
    completed: [],
    complete: async () => {},
    followUp: createFollowUp(handler, data),
  });
