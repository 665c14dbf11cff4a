/*
 * Checks how the page of a hedge treats its two grids, long and short: which one is selected at
 * first, how its state is explained, when it can be closed alone, and how the records tell the two
 * apart. Most tests replace the `long` and `short` data of a sandbox hedge to force a state. The
 * last two read the sandbox's records instead.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { firstOf } from '@/bot/change/changesForTests';
import { withData } from './botDataForTests';
import { FundingFeeRecord, PositionRecord } from './records/funds/fundRecords';
import { HedgeSides } from './report/HedgeSides';

exchangeForTests();

// An unknown reason must not break the sentence, so the second pattern leaves open what follows
// it. In the last two cases `pre-cancel` has to win, over a running status and over a trigger
// price that wasn't reached.
test.each([
  [{ status: 'canceled', reason_by: 'loss_stop' }, /has ended\. Stop-loss reached$/],
  [{ status: 'canceled', reason_by: 'NEW_REASON' }, /has ended\. /],
  [{ status: 'openPosition' }, /: Getting ready/],
  [{ status: 'running', order_status: 'pre-cancel' }, /: Closing/],
  // It no longer waits for its trigger price.
  [{ order_status: 'pre-cancel', condition: '50000', condition_triggered: false }, /: Closing/],
])('selects the only side of a hedge by default, and explains its state %j', async (state, expectedText) => {
  const hedge = await firstOf('future_hedge_grid');
  // `state` is spread last, so the case with `condition_triggered: false` replaces the `true`
  // given here.
  const short = { top: '80000', bottom: '60000', row: 10, condition_triggered: true, ...state };
  render(<HedgeSides bot={withData(hedge, { long: undefined, short })} />);
  expect(screen.getByText(expectedText)).toBeTruthy();
});

// With both grids running there is one button, not two, as it belongs to the selected side. Once
// the short grid is closing there is none, although the long one still runs.
test.each([
  ['offers to close one grid of a hedge', {}, 1],
  ['offers it no longer once the other grid is closing', { order_status: 'pre-cancel' }, 0],
])('%s', async (_, state, buttonCount) => {
  const side = { top: '80000', bottom: '60000', row: 10, condition_triggered: true, status: 'running' };
  const hedge = withData(await firstOf('future_hedge_grid'), { long: side, short: { ...side, ...state } });
  render(<HedgeSides bot={hedge} />);
  expect(screen.queryAllByRole('button', { name: 'Close this grid' })).toHaveLength(buttonCount);
});

test('selects the running grid of a hedge by default if the other one has ended', async () => {
  // The ended grid is the long one, so simply selecting the first side would fail this test.
  const grid = { top: '80000', bottom: '60000', row: 10, condition_triggered: true };
  const hedge = withData(await firstOf('future_hedge_grid'), {
    long: { ...grid, status: 'canceled' },
    short: { ...grid, status: 'openPosition' },
  });
  render(<HedgeSides bot={hedge} />);
  expect(screen.getByText(/^Short grid: Getting ready/)).toBeTruthy();
});

test('does not explain the end of a side by a stop of the whole hedge', async () => {
  // The sides and the hedge carry the same reason. The expected text is a plain string, which must
  // match completely, so a reason added after "has ended" would fail.
  const side = { top: '80000', bottom: '60000', row: 10, status: 'canceled', reason_by: 'loss_stop' };
  const hedge = withData(await firstOf('future_hedge_grid'), {
    reason_by: 'loss_stop',
    long: side,
    short: side,
  });
  render(<HedgeSides bot={{ ...hedge, isRunning: false }} />);
  expect(screen.getByText('Long grid has ended')).toBeTruthy();
});

test('names the changed grid in each change of a hedge', async () => {
  render(<PositionRecord bot={await firstOf('future_hedge_grid')} isVisible />);
  expect(await screen.findByText(/^Long grid · /)).toBeTruthy();
  expect(screen.getByText(/^Short grid · /)).toBeTruthy();
});

test('shows funding fees of a hedge for one grid at a time', async () => {
  render(<FundingFeeRecord bot={await firstOf('future_hedge_grid')} isVisible />);
  // The first match serves as the latest fee of the grid that is selected at first. The pattern
  // demands a sign, which the comparison below relies on.
  const [latest] = await screen.findAllByText(/^[+-]0\.\d+ USDT$/);
  fireEvent.click(screen.getByText('Short grid'));
  // When longs pay funding, shorts receive it.
  await waitFor(() => {
    // The new rows may arrive later, so this is repeated until the first character differs, such
    // as "+" in "+0.12 USDT" against "-" in "-0.12 USDT".
    const [other] = screen.getAllByText(/^[+-]0\.\d+ USDT$/);
    expect(other?.textContent?.[0]).not.toBe(latest?.textContent?.[0]);
  });
});
