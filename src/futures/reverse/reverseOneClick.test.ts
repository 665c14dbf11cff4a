import { EMPTY, of, throwError } from 'rxjs';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import { AlertOb } from '@/component/alert/AlertOb';
import * as notices from '@/component/alert/showPersistentNotice';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import * as tickers from '@/market/ticker/askTickers';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import * as slippage from '@/order/submit/checkSlippage';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { offerOppositeFollowUp } from './openOppositeOneClick';
import { reverseOneClick } from './reverseOneClick';

vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => EMPTY) }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const lostResponse = throwError(() => ({ isUnknown: true }));

/** Coin-margined: traded as a short position in dollars, and displayed as a long one in BTC. */
const order: OneClickOrder = {
  hm_order_id: '1',
  status: 'open',
  create_time: 1,
  base: 'USDT.PERP',
  quote: 'BTC',
  side: 'SELL',
  sideForUI: 'BUY',
  symbolMode: GridFuturesMode.coin_m,
  symbolForUI: { base: 'BTC.PERP', quote: 'USDT', precision: 1 },
  leverage: '5',
  quote_invest: '0.01',
  quote_amount: '0.01',
  qty_long: '0',
  qty_short: '-2500',
  active_position_avg_price: '0.00002',
};

/** Milliseconds after which the app gives up the search for a request whose response was lost. */
const searchTime = 25_000;
/** Milliseconds after which the app has looked for the closed position once more. */
const nextSearch = 10_000;

// Reversing closes a position, then opens the opposite one. Here, the response to closing is lost. When the app finds the position
// closed later, a notice says that no new one was opened. Its button offers that, and asks for confirmation. If the user has pressed
// "Close" meanwhile, the notice has no button: a new position isn't wanted any more.
test.each([
  {
    title: 'after a lost response, asks about the displayed side of a coin-margined position',
    isClosedByUser: false,
    // The new position invests the payout of the closed one, its `quote_amount`, with 5x leverage.
    questions: [expect.stringMatching(/Short 0\.05 BTC is opened/)],
  },
  { title: 'does not ask if the user has closed the position since', isClosedByUser: true, questions: [] },
])('$title', async ({ isClosedByUser, questions }) => {
  await loadTexts();
  vi.mocked(AlertOb).mockClear();
  forgetPendingChanges();
  vi.spyOn(tickers, 'queryCurrentPrice').mockReturnValue(of(0.000_02));
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  // The fee rate of the pair.
  vi.spyOn(queries, 'fetch').mockResolvedValue({ taker: '0.0005' });
  vi.spyOn(OneClickAPI, 'close').mockReturnValue(lostResponse);
  const read = vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.useFakeTimers();
  const showNotice = vi.spyOn(notices, 'showPersistentNotice');
  // The only handler that this test needs.
  const handlers = {
    'futures.reverseOneClick': async () => offerOppositeFollowUp,
  } as unknown as FollowUpHandlers;
  const following = trackRequests(handlers).subscribe();
  onTestFinished(() => following.unsubscribe());
  // `() => {}` replaces the notice of the outcome.
  const ending = reverseOneClick({ order, latestPrice: '0.00002' }, () => {});
  await vi.advanceTimersByTimeAsync(searchTime);
  expect(await ending).toMatchObject({ status: 'unknown' });

  if (isClosedByUser) {
    vi.mocked(OneClickAPI.close).mockReturnValue(of({}));
    void closeOneClick(order, () => {});
    await vi.advanceTimersByTimeAsync(searchTime);
  }
  read.mockReturnValue(of({ ...order, status: 'closed' }));
  await vi.advanceTimersByTimeAsync(nextSearch);
  const notice = showNotice.mock.lastCall?.[0];
  expect(notice).toMatchObject({ content: expect.stringContaining('no new one was opened') });
  const button = typeof notice === 'object' ? notice.next : undefined;
  expect(button === undefined).toBe(isClosedByUser);
  button?.open();
  await vi.advanceTimersByTimeAsync(1000);
  // `AlertOb` shows the questions.
  expect(vi.mocked(AlertOb).mock.calls.map(([{ content }]) => content)).toEqual(questions);
});

test('offers the opposite position only once the old one has ended', async () => {
  // For the stream that reports the end of a position.
  setDependenciesForTests('http://127.0.0.1:9');
  await loadTexts();
  vi.mocked(AlertOb).mockClear();
  vi.spyOn(tickers, 'queryCurrentPrice').mockReturnValue(of(0.000_02));
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  vi.spyOn(queries, 'fetch').mockResolvedValue({ taker: '0.0005' });
  vi.spyOn(OneClickAPI, 'close').mockReturnValue(of({}));
  const read = vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(of(order));
  vi.useFakeTimers();
  const report = vi.fn();
  void reverseOneClick({ order, latestPrice: '0.00002' }, report);
  await vi.advanceTimersByTimeAsync(5000);
  // `finish` offers to open the opposite position, like the button of the notice.
  const [outcome, finish] = report.mock.lastCall ?? [];
  expect(outcome).toMatchObject({ error: { code: 'ONE_CLICK_STILL_CLOSING' } });
  // The old position is still open.
  finish();
  await vi.advanceTimersByTimeAsync(1000);
  expect(AlertOb).not.toHaveBeenCalled();
  read.mockReturnValue(of({ ...order, status: 'closed' }));
  finish();
  await vi.advanceTimersByTimeAsync(1000);
  expect(AlertOb).toHaveBeenCalledOnce();
});

test.each([
  ['has become larger', of({ ...order, qty_short: '-5000' })],
  ['has the same size, but a higher investment', of({ ...order, quote_invest: '0.02' })],
  ['can’t be loaded', throwError(() => ({ code: -1, message: 'Silence' }))],
])('does not reverse a position that %s', async (_, now) => {
  vi.spyOn(tickers, 'queryCurrentPrice').mockReturnValue(of(0.000_02));
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  vi.spyOn(queries, 'fetch').mockResolvedValue({ taker: '0.0005' });
  vi.spyOn(OneClickAPI, 'getOrder').mockReturnValue(now);
  const close = vi.spyOn(OneClickAPI, 'close');
  const outcome = await reverseOneClick({ order, latestPrice: '0.00002' }, () => {});
  // `done`: number of accepted requests.
  expect(outcome).toMatchObject({ status: 'rejected', done: 0 });
  expect(close).not.toHaveBeenCalled();
});
