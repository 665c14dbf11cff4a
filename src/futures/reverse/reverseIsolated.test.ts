import { firstValueFrom, NEVER, of } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import { AlertOb } from '@/component/alert/AlertOb';
import * as notices from '@/component/alert/showPersistentNotice';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { DEFAULT_FEE_RATE } from '@/futures/pair/feeRates';
import { queryFuturesIndexOnce } from '@/futures/pair/futuresIndexOnce';
import { changeFutures, queryFutures } from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { HttpError, httpClient } from '@/platform/connection/httpClient';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { offerOppositeFollowUp } from './openOppositeManual';
import { reverseWithRequest } from './reverseManual';
import { reverseRequests } from './reverseRequests';

// Confirms every question.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const symbol = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
/** Balance in USDT that the first test leaves in the futures account. */
const money = 100;
const account = async () => toCustomAsset(await firstValueFrom(queryFutures('/account')));
const set = (path: string, data: object) =>
  firstValueFrom(changeFutures(`/symbol_config/${path}`, { symbol: symbol.symbol, ...data }));

const readRequests = async () => {
  const asset = await account();
  const [position] = asset.positions;
  if (!position) throw new Error('There is no position');
  const { markPrice } = await firstValueFrom(queryFuturesIndexOnce(symbol.symbol));
  const prices = { latestPrice: markPrice, markPrice, feeRate: DEFAULT_FEE_RATE.taker };
  return { id: position.position_id, requests: reverseRequests({ position, symbol, asset, ...prices }) };
};
/** Buys for this amount of USDT. "BOTH": in one-way mode, orders don't say which position they are for. */
const buy = (spending: string) =>
  firstValueFrom(
    postCustomOrder({ symbol: symbol.symbol, side: 'BUY', type: 'MARKET', position_side: 'BOTH', spending }),
  );

test.each([
  [20, 0.97],
  [20, 1.01],
  [50, 0.995],
])(
  'reverses an isolated position at %dx without other funds, at %d of its opening price',
  async (leverage, factor) => {
    await set('leverage', { leverage: String(leverage) });
    await set('isolated_mode', { isolated_mode: 'ISOLATED' });
    const all = (await account()).balanceMap.USDT?.available;
    const amount = new SafeDecimal(orNaN(all)).minus(money).toFixed();
    // "trader" is the futures account, "bot" the spot account.
    const move = { from_account_type: 'trader', target_account_type: 'bot', coin: 'USDT', amount } as const;
    await firstValueFrom(AssetAPILib.transfer(move));
    // The rest of the balance pays the fees.
    const spending = (money * leverage * 0.97).toFixed(0);
    await buy(spending);
    await sandbox.movePrice('BTC', factor);
    const { id, requests } = await readRequests();
    // `() => NEVER` stands for the verification, which orders of this size don't need, and `vi.fn()` for the notice.
    const outcome = await reverseWithRequest(id, requests, () => NEVER, vi.fn());
    expect(outcome).toMatchObject({ status: 'accepted' });
    const [reversed] = (await account()).positions;
    expect(reversed).toMatchObject({ position_side: 'SHORT' });
  },
);

const sideNow = async () => (await account()).positions[0]?.position_side;

/** Loses the response to the next order, which is still executed. All later requests fail until `reconnect` is called. */
const disconnectAfterOrder = () => {
  const { request } = httpClient;
  const offlineError = new HttpError('ERR_NETWORK', 'The line is dead');
  let isOffline = false;
  const requestSpy = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    if (isOffline) throw offlineError;
    const reply = await request(options);
    const isOrder = options.method === 'POST' && options.url.includes('/order');
    if (!isOrder) return reply;
    isOffline = true;
    // Lets the test skip the time for which the app searches for the order.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    throw offlineError;
  });
  return {
    skipSecond: async () => {
      if (isOffline) await vi.advanceTimersByTimeAsync(1000);
    },
    reconnect: () => {
      requestSpy.mockRestore();
      vi.useRealTimers();
    },
  };
};

test('after a lost response to the closing order, finds that order and offers to open the opposite position', async () => {
  await buy('500');
  const { id, requests } = await readRequests();
  const { skipSecond, reconnect } = disconnectAfterOrder();
  const onOutcome = vi.fn();
  void reverseWithRequest(id, requests, () => NEVER, onOutcome);
  await vi.waitFor(async () => {
    await skipSecond();
    expect(onOutcome.mock.calls[0]?.[0]).toEqual({ status: 'unknown', done: 0, isReportedLater: true });
  }, 10_000);
  expect(AlertOb).not.toHaveBeenCalled();

  reconnect();
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  // The only handler that this test needs.
  const handlers = { 'futures.reverse': async () => offerOppositeFollowUp } as unknown as FollowUpHandlers;
  const following = trackRequests(handlers).subscribe();
  onTestFinished(() => following.unsubscribe());
  // Once the order is found, a notice offers to open the opposite position.
  await vi.waitFor(() => {
    const notice = showNotice.mock.lastCall?.[0];
    if (typeof notice !== 'object' || !notice.next) throw new Error('There is no offer yet');
    notice.next.open();
  }, 10_000);
  // The mocked dialog confirms it.
  await vi.waitFor(async () => expect(await sideNow()).toBe('SHORT'), 10_000);
  expect(AlertOb).toHaveBeenCalledOnce();
});

test('rejects a second reversal of the same position, as it is closed', async () => {
  await buy('500');
  const { id, requests } = await readRequests();
  expect(await reverseWithRequest(id, requests, () => NEVER, vi.fn())).toMatchObject({ status: 'accepted' });
  const later = await reverseWithRequest(id, requests, () => NEVER, vi.fn());
  expect(later).toMatchObject({ status: 'rejected', done: 0, error: { code: 'POSITION_CLOSED' } });
  expect(await sideNow()).toBe('SHORT');
});

test('does not open the new position if the price changes too much after the old one is closed', async () => {
  await buy('500');
  const { id, requests } = await readRequests();
  // Called before each order. The second time, the old position is closed.
  const checkPrice = async () => {
    if (!(await sideNow())) throw new OutdatedError();
  };
  const outcome = await reverseWithRequest(id, requests, () => NEVER, vi.fn(), checkPrice);
  // One request has succeeded: the closing one.
  expect(outcome).toEqual({ status: 'rejected', done: 1, error: new OutdatedError() });
  expect(await sideNow()).toBeUndefined();
});

test('does not sell a position that another device opens between both orders', async () => {
  await buy('500');
  const { id, requests } = await readRequests();
  // Called before each order. The second time, the old position is closed.
  const buyFromOtherDevice = async () => {
    if (!(await sideNow())) await buy('200');
  };
  const outcome = await reverseWithRequest(id, requests, () => NEVER, vi.fn(), buyFromOtherDevice);
  expect(outcome).toMatchObject({ status: 'rejected', done: 1, error: { code: 'POSITION_OPENED_SINCE' } });
  expect(await sideNow()).toBe('LONG');
});
