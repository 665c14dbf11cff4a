import { firstValueFrom, NEVER, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import type { ChangeKind } from '@/change/recovery/changeKinds';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { syncServerTime } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { HttpError, httpClient } from '@/platform/connection/httpClient';
import { randomId } from '@/platform/proof/randomId';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';
import type { FuturesPosition } from './account/customAsset';
import { fetchFuturesListForTests } from './account/fetchFuturesListForTests';
import { fetchPosition } from './account/livePosition';
import { closeManualPosition } from './close/closeManualPosition';
import { closeOneClick, closeOneClickPart } from './close/closeOneClick';
import { closeOrderRequest } from './close/closeOrderRequest';
import { setManualExits } from './exits/setManualExits';
import { moveManualMargin } from './margin/manualMargin';
import { moveOneClickMargin } from './margin/oneClickMargin';
import { addPosition, OneClickAPI } from './oneClick/OneClickAPI';
import { fetchOneClickOrder } from './oneClick/oneClickChanges';
import type { OneClickOrder } from './oneClick/OneClickOrder';
import { createFutureOrder } from './open/manual/createFutureOrder';
import { distantOrderForTests } from './open/manual/distantOrderForTests';
import { postCustomOrder, postTwapOrderApi } from './open/manual/postOrder';
import { addToOneClickPosition } from './open/oneClick/addToOneClickPosition';
import { type NewPosition, openOneClick } from './open/oneClick/openOneClick';
import { leverageTiersOf } from './pair/leverageTiers';
import { changeFutures } from './requests';
import { reverseWithRequest } from './reverse/reverseManual';
import { reverseOneClick } from './reverse/reverseOneClick';

// After a lost response, the same change by another device must not count as success of this device. `foundByState` is the
// only exception.

const startTime = Date.UTC(2026, 5, 1);
let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime });
  syncServerTime(startTime);
  forgetPendingChanges();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  return sandbox.close();
});

const pair = pairForTests('BTC.PERP/USDT', { precision: 1, amount: 5, precisionCost: 4 });
const { symbol } = pair;
const silent = () => {};
const get = firstValueFrom;

const openManualPosition = async (): Promise<FuturesPosition> => {
  await get(changeFutures('/symbol_config/isolated_mode', { symbol, isolated_mode: 'ISOLATED' }));
  await get(
    postCustomOrder({ symbol, type: 'MARKET_QTY', side: 'BUY', position_side: 'BOTH', amount: '0.01' }),
  );
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const position = await fetchPosition(String(row?.position_id));
  if (!position) throw new Error('There is no position');
  return position;
};
const newPosition: NewPosition = {
  symbol: pair,
  side: 'BUY',
  leverage: 10,
  mode: 'Market',
  investInfo: { invest: '100' },
  available: '1000',
};
const openWithOneClick = async (): Promise<OneClickOrder> => {
  // `openOneClick` rejects positions until the leverage tiers are loaded.
  await queries.fetch(leverageTiersOf(symbol));
  const outcome = await openOneClick(newPosition, silent);
  if (outcome.status !== 'accepted') throw new Error('There is no position');
  return fetchOneClickOrder(outcome.reply.hm_order_id);
};

interface Case<Position> {
  /** Opens the position to change, or only loads what `act` needs if there is none yet. */
  open: () => Promise<Position>;
  act: (position: Position) => Promise<ChangeOutcome>;
  /** Makes the same change from another device. */
  changeFromOtherDevice: (position: Position) => Promise<unknown>;
  /** Expected outcomes after a lost response: if only the other device made the change, and if only this one did. */
  expectedEnds: [elsewhere: ChangeOutcome['status'], here: ChangeOutcome['status']];
}
/** Hides the type of the position, so that one table can contain manual and one-click positions. */
const define = <Position>({ open, act, changeFromOtherDevice, expectedEnds }: Case<Position>) => ({
  expectedEnds,
  prepare: async () => {
    const position = await open();
    return { act: () => act(position), changeFromOtherDevice: () => changeFromOtherDevice(position) };
  },
});

/** Changes without a record: only the response can confirm them. */
const withoutRecord: Case<unknown>['expectedEnds'] = ['unknown', 'unknown'];
/** The server's list of orders shows whether the request of this device has placed one. */
const foundByOrder: Case<unknown>['expectedEnds'] = ['unknown', 'accepted'];
/** The position's new state counts as success, no matter which device caused it. */
const foundByState: Case<unknown>['expectedEnds'] = ['accepted', 'accepted'];

/** The orders of a reversal: one closes the position, one opens the opposite position. */
const reversalRequests = (position: FuturesPosition): Parameters<typeof reverseWithRequest>[1] => {
  const { qty: amount, ...request } = closeOrderRequest(position);
  return [
    { ...request, amount },
    { ...request, amount, position_side: 'BOTH' },
  ];
};

/** The order of `distantOrderForTests`, without its price. */
const limitOrder = { symbol, type: 'LIMIT', side: 'BUY', position_side: 'BOTH', amount: '0.01' } as const;
const noPosition = () => Promise.resolve(undefined);

const cases = {
  'futures.create': define({
    open: noPosition,
    act: () =>
      createFutureOrder(distantOrderForTests(pair), {
        // Never called, as the account needs no verification for orders.
        askUserToVerify: () => NEVER,
        confirmPrice: () => ({ about: 'price', ask: () => of(true) }),
        onOutcome: silent,
      }),
    changeFromOtherDevice: () => get(postCustomOrder({ ...limitOrder, price: '40000' }, randomId())),
    expectedEnds: foundByOrder,
  }),
  'futures.openOneClick': define({
    open: () => queries.fetch(leverageTiersOf(symbol)),
    act: () => openOneClick(newPosition, silent),
    changeFromOtherDevice: () =>
      get(
        OneClickAPI.createOrder(
          {
            quote: 'USDT',
            hm_order_data: {
              quote_invest: '100',
              portfolio: [{ base: 'BTC.PERP', leverage: '10', side: 'BUY', mode: 'Market' }],
            },
          },
          randomId(),
        ),
      ),
    expectedEnds: foundByOrder,
  }),
  'futures.close': define({
    open: openManualPosition,
    act: (position) => closeManualPosition({ position, quantity: '0.01' }, { symbol: pair }),
    // The request for market orders of any size, with which the app closes positions, too.
    changeFromOtherDevice: (position) => get(postTwapOrderApi(closeOrderRequest(position), randomId())),
    expectedEnds: foundByOrder,
  }),
  'futures.margin': define({
    open: openManualPosition,
    act: (position) => moveManualMargin(position, 'in', { amount: '30', coin: 'USDT' }, silent),
    changeFromOtherDevice: ({ position_id }) =>
      get(
        changeFutures('/account/margin', {
          position_id,
          coin: 'USDT',
          amount: '30',
          direction: 'in',
          // Idempotency key of the transfer.
          client_id: String(startTime),
        }),
      ),
    expectedEnds: withoutRecord,
  }),
  'futures.reverse': define({
    open: openManualPosition,
    // `() => NEVER` is the verification, which isn't needed here either.
    act: (position) =>
      reverseWithRequest(position.position_id, reversalRequests(position), () => NEVER, silent),
    // The first order of a reversal closes the position.
    changeFromOtherDevice: (position) => get(postTwapOrderApi(closeOrderRequest(position), randomId())),
    expectedEnds: foundByOrder,
  }),
  'futures.closeOneClick': define({
    open: openWithOneClick,
    act: (order) => closeOneClick(order, silent),
    changeFromOtherDevice: ({ hm_order_id }) => get(OneClickAPI.close(hm_order_id)),
    expectedEnds: foundByState,
  }),
  'futures.lowerOneClick': define({
    open: openWithOneClick,
    act: (order) => closeOneClickPart(order, '0.005', silent),
    changeFromOtherDevice: ({ hm_order_id }) => get(OneClickAPI.reduce(hm_order_id, { quantity: '0.005' })),
    expectedEnds: withoutRecord,
  }),
  'futures.raiseOneClick': define({
    open: openWithOneClick,
    act: (order) => addToOneClickPosition(order, '50', silent),
    changeFromOtherDevice: ({ hm_order_id }) => get(addPosition({ hm_order_id, quote_invest: '50' })),
    expectedEnds: withoutRecord,
  }),
  'futures.marginOneClick': define({
    open: openWithOneClick,
    act: (order) => moveOneClickMargin(order, 'in', '30', silent),
    changeFromOtherDevice: ({ hm_order_id }) =>
      get(OneClickAPI.moveMargin(hm_order_id, { direction: 'in', amount: '30', coin: 'USDT' })),
    expectedEnds: withoutRecord,
  }),
  'futures.reverseOneClick': define({
    open: openWithOneClick,
    act: (order) => reverseOneClick({ order, latestPrice: order.active_position_avg_price ?? '0' }, silent),
    // A reversal starts by closing the position.
    changeFromOtherDevice: ({ hm_order_id }) => get(OneClickAPI.close(hm_order_id)),
    expectedEnds: withoutRecord,
  }),
} satisfies Partial<Record<ChangeKind, ReturnType<typeof define>>>;

/** Loses the response of the next change. `instead` runs in place of the request, which then never arrives. */
const loseNextResponse = (instead?: () => Promise<unknown>) => {
  const { request } = httpClient;
  let isLost = false;
  vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    // Some queries aren't GET requests.
    const isQuery = options.method === 'GET' || /check|tickerHost/.test(options.url);
    if (isLost || isQuery) return request(options);
    isLost = true;
    await (instead ? instead() : request(options));
    // RxJS delays use this timer. Faked, the search for the outcome takes no time.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    throw new HttpError('ERR_NETWORK', 'The answer is lost');
  });
};

const outcomeOf = async (acting: Promise<ChangeOutcome>): Promise<ChangeOutcome> => {
  const ends: ChangeOutcome[] = [];
  void acting.then((outcome) => ends.push(outcome));
  return vi.waitFor(async () => {
    if (vi.isFakeTimers()) await vi.advanceTimersByTimeAsync(1000);
    const [end] = ends;
    if (!end) throw new Error('It is still under way');
    return end;
  }, 60_000);
};

test.each(Object.entries(cases))(
  '%s: the request is lost, while another device makes the same change',
  async (_, { prepare, expectedEnds: [elsewhere] }) => {
    const { act, changeFromOtherDevice } = await prepare();
    loseNextResponse(changeFromOtherDevice);
    expect(await outcomeOf(act())).toMatchObject({ status: elsewhere });
  },
);

test.each(Object.entries(cases))(
  '%s: the request arrives, but the response is lost',
  async (_, { prepare, expectedEnds: [, here] }) => {
    const { act } = await prepare();
    loseNextResponse();
    expect(await outcomeOf(act())).toMatchObject({ status: here });
  },
);

/** Closes the position with a stop-loss, whose order has the same side and size as that of the lost request. */
const stopOut = async () => {
  const [row] = await fetchFuturesListForTests('/account', 'positions');
  const target = { symbol, positionSide: 'LONG', positionId: String(row?.position_id) } as const;
  const value = new SafeDecimal(String(row?.avg_price)).times(0.97).toFixed(1);
  await setManualExits(target, [{ mode: 'sl', by: 'price', value }]);
  await sandbox.movePrice('BTC', 0.95);
};

test.each(['futures.close', 'futures.reverse'] as const)(
  '%s: the request is lost, while a stop-loss closes the position',
  async (kind) => {
    const { act } = await cases[kind].prepare();
    loseNextResponse(stopOut);
    expect(await outcomeOf(act())).toMatchObject({ status: 'unknown' });
    expect(await fetchFuturesListForTests('/account', 'positions')).toEqual([]);
  },
);
