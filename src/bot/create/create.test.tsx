import { firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import type { GridForm } from '@/bot/grid/gridForm';
import { gridForTests } from '@/bot/grid/gridForTests';
import { getCreateOrderRequest } from '@/bot/grid/spotGrid';
import * as toasts from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import * as analytics from '@/network/report/analytics';
import { checkChangeSlippageControl } from './checks/offerLimit';
import { movingGridProblem, priceWarnings } from './checks/priceWarnings';
import { createOrder } from './createOrder';
import type { NewBot } from './NewBot';
import { startBot } from './startBot';

vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));
vi.mock('./createOrder', () => ({ createOrder: vi.fn() }));
const answers = vi.hoisted(() => ({
  isOfferCancelled: false,
  /** Number of offers shown. */
  offerCount: 0,
  isConfirmed: true,
  mayTrade: true,
  /** 0: tradable, 1: can only be sold, 2: not traded. */
  pairState: 0,
}));
vi.mock('./checks/marketQueries', () => ({
  querySymbolStatus: (pair: { base: string }) =>
    of({ ...pair, status: pair.base === 'OUT' ? 1 : answers.pairState }),
}));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: () => of(answers.isConfirmed) }));
vi.mock('./checks/identityGate', () => ({ CreateOrderPrepare: () => of(answers.mayTrade) }));
vi.mock('@/component/alert/showQuestion', () => ({
  // Chooses the second answer: the form with a price limit.
  alertWithChoices: (_question: object, [, withLimit]: { answer: object }[]) => withLimit?.answer,
  showQuestion: (_place: object, withLimit: object) => {
    answers.offerCount += 1;
    return of(answers.isOfferCancelled ? false : withLimit);
  },
}));
beforeEach(() => {
  Object.assign(answers, {
    isOfferCancelled: false,
    offerCount: 0,
    isConfirmed: true,
    mayTrade: true,
    pairState: 0,
  });
  vi.mocked(createOrder)
    .mockReset()
    .mockReturnValue(of({ status: 'open', orderId: '7', orderType: 'grid_v5', orderData: {} }));
});

// Above 50,000 USDT, a limit for the opening price is offered.
const form = { ...gridForTests, invest: '50001' };
const bot: NewBot<GridForm, object> = {
  typed: form,
  completeForm: checkChangeSlippageControl,
  build: (chosen) => ({ gridProParam: getCreateOrderRequest(chosen) }),
  checks: [() => of(true)],
  summary: () => ({ rows: [] }),
};
const origin = {
  kind: { key: 'grid_v5', type: 'grid_v5' as const },
  seed: { copyType: 'copy_again', copyFrom: '5' },
};

// Reason, expected status, mocked answers, and differences of the bot.
test.each<[string, string, Partial<typeof answers>, Partial<typeof bot>]>([
  ['the offer is cancelled', 'stopped', { isOfferCancelled: true }, {}],
  ['the form is invalid', 'rejected', {}, { typed: { ...form, top: '1' } }],
  ['its pair can only be sold', 'rejected', { pairState: 1 }, {}],
  ['its pair is not traded', 'rejected', { pairState: 2 }, {}],
  [
    'one of its coins can only be sold',
    'rejected',
    {},
    { pairs: [pairForTests('BTC/USDT'), pairForTests('OUT/USDT')] },
  ],
  ['a check fails', 'stopped', {}, { checks: [() => of(false)] }],
  ['the user does not confirm', 'stopped', { isConfirmed: false }, {}],
  ['the user is not allowed to trade', 'stopped', { mayTrade: false }, {}],
])('sends nothing if %s', async (_what, expectedStatus, mockedAnswers, change) => {
  Object.assign(answers, mockedAnswers);
  const onCreated = vi.fn();
  expect((await startBot({ ...bot, ...change }, { ...origin, onCreated })).status).toBe(expectedStatus);
  // Errors are reported before any offer.
  expect(answers.offerCount).toBe(expectedStatus === 'rejected' ? 0 : 1);
  expect(createOrder).not.toHaveBeenCalled();
  expect(onCreated).not.toHaveBeenCalled();
});

test('creates a bot once, with the accepted limit and its origin', async () => {
  const onCreated = vi.fn();
  const first = startBot(bot, { ...origin, onCreated });
  // A second tap is ignored.
  expect((await startBot(bot, origin)).status).toBe('stopped');
  expect((await first).status).toBe('accepted');
  // The market price of 150, plus the accepted 5%.
  const gridProParam = expect.objectContaining({ open_position_buy_limit: '157.5' });
  expect(createOrder).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ gridProParam, copyType: 'copy_again', copyFrom: '5', source: 'APP_OTHER' }),
    expect.any(String),
  );
  expect(onCreated).toHaveBeenCalledOnce();
});

test('shows only the reason if another tab is creating a bot, as its order has not failed', async () => {
  const showToast = vi.spyOn(toasts, 'showToast');
  vi.stubGlobal('navigator', {
    // No lock is available.
    locks: { request: async (_name: string, _options: object, work: (lock: null) => unknown) => work(null) },
  });
  expect((await startBot(bot, origin)).status).toBe('rejected');
  await vi.waitFor(() => expect(showToast.mock.lastCall?.[0]).toBe($st('change_elsewhere')));
  vi.unstubAllGlobals();
});

// Analytics counts a start as a followed link only if the user copies shared settings, not those suggested by the app ("ai").
test.each([
  ['with settings shared by a link', true, 'webshare', 1],
  ['with settings suggested by the app, from a link', true, 'ai', 0],
  ['of a published bot', false, 'copy_trade', 0],
])(
  'reports a futures bot %s to analytics as a followed link or not',
  async (_, isFromLink, copyType, times) => {
    const reported = vi.spyOn(analytics, 'report');
    const kind = { key: 'future_grid_v4', type: 'future_grid_v4' as const };
    await startBot(bot, { kind, isFromLink, seed: { copyType, copyFrom: '5' } });
    const events = reported.mock.calls.filter(([name]) => name === 'futures_gridbot_follow_confirm');
    expect(events).toHaveLength(times);
  },
);

test.each<[Partial<GridForm>, number]>([
  [{}, 1],
  [{ invest: '50000' }, 0],
  [{ openPriceLimit: '0.01' }, 0],
  // With both coins, `invest` is the size of each order, so it isn't compared with the threshold.
  [{ useAllCoins: true }, 0],
  // The threshold for bitcoin is 1.
  [{ earnCoin: 'BTC', invest: '1.1' }, 1],
])('with %j, a limit is offered %s times', async (change, times) => {
  await firstValueFrom(checkChangeSlippageControl({ ...form, ...change }));
  expect(answers.offerCount).toBe(times);
});

test('returns warnings about far prices in display order', () => {
  const prices = { botType: 'future_grid_v4', trend: 'no_trend', current: 100, top: 200, bottom: 50 };
  const typesOf = (change: object) => priceWarnings({ ...prices, ...change }).map(({ type }) => type);
  // Up to ten times the current price, or a tenth of it, there is no warning.
  expect(typesOf({ trigger: 1000, stopLoss: 10 })).toEqual([]);
  expect(typesOf({ trigger: 1001, stopLoss: 9, stopLossHigh: 1001 })).toEqual([
    'triggerPriceNonCompliance',
    'slNonCompliance',
    'slNonCompliance',
  ]);
  // Preset prices, which the user can't change, aren't checked.
  expect(typesOf({ trigger: 1001, arePreset: true })).toEqual([]);
  // This stop-loss is a ratio, not a price.
  expect(typesOf({ stopLoss: 9, stopLossType: 'profit_ratio' })).toEqual([]);
  // Spot grids are only checked for the width of their range: here, the top is 200 times the bottom.
  expect(typesOf({ botType: 'grid_v5', bottom: 1 })).toEqual(['rangeNonCompliance']);
  // A moving grid must start within its range of 50 to 200.
  const moving = { ...prices, trend: 'long', isMoving: true };
  expect(movingGridProblem(moving)).toBeUndefined();
  expect(movingGridProblem({ ...moving, trigger: 49 })).toBe(
    'bot.futures.grid.move.check.desc.trigger.bottom',
  );
});

test('formats the distance to the market price in the language of the user', () => {
  const message = {
    grid_futures_price_tip_trigger_long_err_msg: '{diff}',
    grid_futures_price_tip_sl_long_err_msg: '{diff}',
  };
  dispatch(LANGUAGE_LOADED, { locale: 'ru', message });
  const prices = { botType: 'future_grid_v4', trend: 'no_trend', current: 100, top: 200, bottom: 50 };
  // 12.345 times the market price, and 0.0043% of it.
  expect(priceWarnings({ ...prices, trigger: 1234.5, stopLoss: 0.0043 }).map(({ reason }) => reason)).toEqual(
    ['12,35', '0,004'],
  );
});
