import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as questions from '@/component/alert/showQuestion';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { setPartExit } from '@/futures/exits/setPartExit';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import * as tickers from '@/market/ticker/askTickers';
import { notifyUserChange } from '@/network/user/userChange';
import * as oneClickRequests from './OneClickAPI';
import { OneClickAPI } from './OneClickAPI';
import { transferOrderAPIToUI } from './OneClickOrder';
import { order } from './oneClickOrderForTests';

test('does not mistake an equal partial exit for the one whose change got no response', async () => {
  const part = { mode: 'simple_rate', amount: '0.5' };
  const parts = [
    { ...part, id: 'one', value: '-0.2' },
    { ...part, id: 'other', value: '-0.1' },
  ];
  const commonFields = { hm_order_id: '1', status: 'open', base: 'BTC.PERP', quote: 'USDT' };
  const position = transferOrderAPIToUI({ ...commonFields, tp_sl_params_v3: { loss_conf_list: parts } });
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(position));
  vi.spyOn(OneClickAPI, 'editPartExit').mockReturnValue(throwError(() => ({ isUnknown: true })));
  vi.useFakeTimers();
  // Would change `other` to the value that `one` already has.
  const requestedExit = { mode: 'sl', by: 'percent', value: '20', quantity: '0.5', id: 'other' } as const;
  const pendingOutcome = setPartExit(position, requestedExit, () => {});
  // Includes all searches for the result of the failed request. The last one starts after 8.5 seconds.
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(await pendingOutcome).toMatchObject({ status: 'unknown' });
  vi.restoreAllMocks();
});

test('does not mistake an earlier partial close for one that never arrived', async () => {
  // The displayed position still has a quantity of 1.
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order({ qty_long: '0.8' })));
  const reduce = vi.spyOn(OneClickAPI, 'reduce').mockReturnValue(throwError(() => ({ isUnknown: true })));
  vi.useFakeTimers();
  const pendingOutcome = closeOneClickPart(order(), '0.5', () => {});
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(reduce).toHaveBeenCalledOnce();
  expect(await pendingOutcome).toMatchObject({ status: 'unknown' });
  vi.restoreAllMocks();
});

test('asks before adding money again after a lost response and a restart', async () => {
  // The position before the first request. After that request, the app can't check whether it has succeeded.
  const read = vi
    .spyOn(OneClickAPI, 'getOrder')
    .mockImplementation(() => (add.mock.calls.length ? throwError(() => new Error('offline')) : of(order())));
  vi.spyOn(oneClickRequests, 'precheckAddPosition').mockReturnValue(of({}));
  vi.spyOn(tickers, 'queryCurrentPrice').mockReturnValue(of(500));
  const add = vi
    .spyOn(oneClickRequests, 'addPosition')
    .mockReturnValue(throwError(() => ({ isUnknown: true })));
  vi.useFakeTimers();
  const first = addToOneClickPosition(order(), '70', () => {}, { slippage: '0.01' });
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  expect(await first).toMatchObject({ status: 'unknown' });
  // Simulates a restart: only stored data is left.
  notifyUserChange();
  // The server has accepted the first request: the investment has grown by 70.
  read.mockReturnValue(of(order({ quote_invest: '170' })));
  const asked = vi.spyOn(questions, 'showQuestion').mockReturnValue(of(false));
  const again = await addToOneClickPosition(order({ quote_invest: '170' }), '70', () => {}, {
    slippage: '0.01',
  });
  expect(again).toMatchObject({ status: 'stopped' });
  expect(asked).toHaveBeenCalledOnce();
  expect(add).toHaveBeenCalledOnce();
  vi.restoreAllMocks();
});
