import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach } from 'vitest';
import { type FuturesPosition } from '@/futures/account/customAsset';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { queryFutures } from '@/futures/requests';
import { type Data, requireList, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import type { Exit, ExitMode } from './exit';
import { priceAtReturn } from './returnAtPrice';

/**
 * Starts a sandbox for each test, with the demo user signed in. It has its own clock: tests that search for a lost request set the
 * app to its time, as the search compares times.
 */
export const sandboxWithExitsForTests = () => {
  let sandbox: Sandbox;
  beforeEach(async () => {
    sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
    setDependenciesForTests(sandbox.origin, signedIn);
  });
  afterEach(() => {
    notifyUserChange();
    syncServerTime(Date.now());
    return sandbox.close();
  });
  return {
    get clock() {
      return sandbox.clock;
    },
    simulate: (...fault: Parameters<Sandbox['simulate']>) => sandbox.simulate(...fault),
    /** Multiplies the current price, so that several calls add up. */
    movePrice: async (factor: number) => {
      await sandbox.movePrice('BTC', factor);
    },
  };
};

export const symbol = 'BTC.PERP/USDT';

/** Fetches the pending exits of positions, orders and trigger orders. */
export const fetchExits = () =>
  fetchFuturesListForTests('/smart_trigger/active', 'triggers', {
    trigger_function: 'POSITION,ORDER,TRIGGER',
    state: 'SUBMITTED,WAITING',
  });

export const fetchPositions = async () =>
  toCustomAsset(await firstValueFrom(queryFutures('/account'))).positions;

export const fetchLatestPrice = async () => {
  const [index] = await fetchFuturesListForTests('/indexes', undefined, { symbols: symbol });
  return Number(index?.mark_price);
};

/** Places an order, by default a market order for 2000 USDT. */
export const placeOrder = async (side: 'BUY' | 'SELL', more: Data = {}) => {
  const size = more.amount ? more : { type: 'MARKET', spending: '2000' };
  return firstValueFrom(postCustomOrder({ symbol, side, position_side: 'BOTH', ...size }));
};

export const openPosition = async (side: 'BUY' | 'SELL') => {
  await placeOrder(side);
  const [position] = await fetchPositions();
  if (!position) throw new Error('There is no position');
  return position;
};

/** Suppresses the notices about outcomes. */
export const ignoreOutcome = () => {};

/** Profit of a closed position after fees, without funding payments, and its average closing price. */
export const paidFor = async ({ position_id }: FuturesPosition): Promise<[paid: number, price: unknown]> => {
  const [ended] = await fetchFuturesListForTests('/positions/history', 'positions');
  const query = { position_ids: position_id, is_active: false };
  const { cashflows } = toRecordOrEmpty(
    await firstValueFrom(queryFutures('/positions/cashflow_summary', query)),
  );
  const items = requireList(toRecordOrEmpty(cashflows)[position_id], 'items');
  const counted = items.filter(({ type }) => type !== 'funding');
  const paid = counted.reduce((sum, { coins }) => sum + Number(toRecordList(coins)[0]?.amount), 0);
  return [paid, ended?.close_avg_price];
};

export const targetOf = ({ position_side: positionSide, position_id: positionId }: FuturesPosition) => ({
  symbol,
  positionSide,
  positionId,
});
/** Without leverage and fees, the return of a position is its price change. */
export const entryOf = ({ position_side, avgPrice: price }: FuturesPosition) => ({
  isLong: position_side === 'LONG',
  price,
  leverage: 1,
  fee: 0,
});
/** Exit at a price change in percent, in favour of the position for a take-profit and against it for a stop-loss. */
export const exitAt = (position: FuturesPosition, mode: ExitMode, percent: number): Exit => ({
  mode,
  by: 'price',
  value: priceAtReturn(entryOf(position), (percent / 100) * (mode === 'tp' ? 1 : -1)).toFixed(1),
});
