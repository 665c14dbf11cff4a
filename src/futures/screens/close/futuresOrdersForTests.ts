import { firstValueFrom, NEVER, of, type Subscription } from 'rxjs';
import { afterEach, beforeEach } from 'vitest';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { fetchPosition } from '@/futures/account/livePosition';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { startSandboxForEachTest } from '@/futures/screens/oneClick/positionActionsForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import type { Data } from '@/network/answer/fields';
import { hasNoUnknownValues } from '@/order/terms';

/** Starts a sandbox for each test of a file, and keeps the account loaded, as on open pages. Returns a getter of the sandbox. */
export const startFuturesForEachTest = () => {
  const getSandbox = startSandboxForEachTest();
  let accountSubscription: Subscription;
  beforeEach(() => {
    accountSubscription = customAssets.values$.subscribe();
  });
  afterEach(() => accountSubscription.unsubscribe());
  return getSandbox;
};

export const symbol = pairForTests('BTC.PERP/USDT');
export const placeOrder = (order: Data) =>
  firstValueFrom(postCustomOrder({ symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH', ...order }));
/** Opens a long position of 0.03 BTC. */
export const openPosition = async () => {
  await placeOrder({ type: 'MARKET_QTY', amount: '0.03' });
  const positions = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(positions[0]?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};

export const fetchOpenOrder = async () => {
  const [order] = (await firstValueFrom(getActiveOrders())).rows;
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  return order;
};
/** Handlers of `editOrder`: the user confirms the change. `askUserToVerify` is only called for large orders. */
export const editHandlers = { confirm: () => of(true), askUserToVerify: () => NEVER };
