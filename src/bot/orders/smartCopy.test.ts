/*
 * Follows a signal from the list to a running copy on a simulated exchange: `copySignals` finds
 * it, `isSignalShareUnchanged` compares its share with the current one, `smartCopyRequest` builds
 * the request, and `signalOfBot` reads it back from the new bot's record. The lists are loaded by
 * calling `queryFn` directly, so `simulate` has to come first to affect their responses.
 */
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { OutdatedError } from '@/change/checks';
import { copySignals } from './copySignals';
import { signalOfBot } from './signalOfBot';
import { isSignalShareUnchanged, signalShare } from './signalShare';
import { smartCopyRequest } from './smartCopy';

const { simulate } = exchangeForTests();
const pair = { base: 'BTC.PERP', quote: 'USDT' };
const settings = { isCompounding: false, takeProfit: '', stopLoss: '' };

// The sandbox's signals are listed in `signalService`: 5 trades futures, 3 is the user's own.
// "noAssumedFields": responses contain only the documented fields. The app must work without the others.
test.each(['unchanged', 'noAssumedFields'])(
  'copies a futures signal with its own settings (%s)',
  async (kind) => {
    await simulate('responses', { kind });
    const signals = await firstValueFrom(from(copySignals(pair).queryFn()));
    const signal = signals.find(({ id }) => id === '5');
    // `toMatchObject` compares the length of arrays, so the signal must have exactly these two
    // pairs.
    expect(signal).toMatchObject({ pairs: [pair, { base: 'ETH.PERP' }], leverage: { usual: 3, max: 10 } });
    // Without a share, `isSignalShareUnchanged` would emit true without a request. The default of
    // 0 makes the next expectation fail instead.
    const { share = 0 } = signal ?? {};
    expect(share).toBeGreaterThan(0);
    /** Whether the leader's profit share still is at most `read`, the displayed one. */
    const isAsRead = (read: number) =>
      firstValueFrom(isSignalShareUnchanged(pair, { ...signal!, share: read }));
    expect(await isAsRead(share)).toBe(true);
    // The leader's share was only half as high when it was displayed.
    await expect(isAsRead(share / 2)).rejects.toEqual(new OutdatedError());

    // No `leverage` is passed, so the request contains the signal's usual one, "3", which the
    // bot's record must return below.
    const gridProParam = smartCopyRequest({ ...settings, pair, signal: signal!, amount: '100' });
    const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam }));
    const bot = await firstValueFrom(readBot({ id: orderId, orderType: 'smart_copy' }));
    expect(bot?.exchangeSCOrder).toMatchObject({ trade_type: 'futures' });
    // Only `usual` is compared, as `signalOfBot` passes no maximum leverage to `marketOf`.
    expect(bot && signalOfBot(bot)).toMatchObject({ id: '5', leverage: { usual: 3 } });
  },
);

test.each(['unchanged', 'noAssumedFields'])('hides signals that can not be copied (%s)', async (kind) => {
  await simulate('responses', { kind });
  const signals = await firstValueFrom(from(copySignals({ base: 'ETH', quote: 'USDT' }).queryFn()));
  // Shows that the list isn't empty, which would also satisfy the next expectation.
  expect(signals.map(({ id }) => id)).toContain('1');
  // Copying of this signal is disabled in the sandbox.
  expect(signals.map(({ id }) => id)).not.toContain('4');
});

test.each([
  // Copying of this signal is disabled in the sandbox.
  ["an expert's signal", '4', { share: 0.1 }],
  ["a user's own signal", '3', {}],
])("loads the profit share of a signal that isn't in the list: %s", async (_, id, share) => {
  expect(await firstValueFrom(from(signalShare(pair, id).queryFn()))).toEqual(share);
});

test("copies the user's own signal, which has no public record", async () => {
  const btc = { base: 'BTC', quote: 'USDT' };
  // `copySignals` puts the user's own signals before the experts', so the first one is taken.
  const [own] = await firstValueFrom(from(copySignals(btc).queryFn()));
  expect(own).toMatchObject({ id: '3', expert: '', share: undefined });
  expect(await firstValueFrom(isSignalShareUnchanged(btc, own!))).toBe(true);
});

test("without the user's own signals, the list fails, except for guests", async () => {
  await simulate('faults', { path: '/signalHost/user_signal/', kind: 'serverError', times: 99 });
  const btc = { base: 'BTC', quote: 'USDT' };
  await expect(firstValueFrom(from(copySignals(btc).queryFn()))).rejects.toMatchObject({ isUnknown: true });
  // `ownSignals` reads the user id when its request fails, so this must precede the second list.
  // The same error then yields an empty list of own signals.
  dispatch(AccountAction.init, { userId: undefined });
  expect(await firstValueFrom(from(copySignals(btc).queryFn()))).toMatchObject([{ id: '1' }]);
});
