import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { SheetHost } from '@/component/sheet/SheetHost';
import { report } from '@/network/report/analytics';
import { checkGFCreateOrderLimit } from './checks/checkPrices';

vi.mock('@/network/report/analytics', () => ({ report: vi.fn() }));

// The current price is below the range, which only moving grids reject.
const prices = { botType: 'future_grid_v4', trend: 'long', current: 100, top: 200, bottom: 150 };

const ask = (change: object) => {
  const answers: boolean[] = [];
  act(() => {
    // The second argument is the displayed price.
    const warning = checkGFCreateOrderLimit({ ...prices, ...change }, '100 USDT');
    (warning?.ask() ?? of(true)).subscribe((answer) => answers.push(answer));
  });
  return answers;
};

/** Uses the last matching button, as an answered sheet may still be closing. */
const tap = async (reason: RegExp, button: string) => {
  await screen.findAllByText(reason);
  await userEvent.click(screen.getAllByText(button).at(-1)!);
};

test('continues after the user has kept each of several far prices', async () => {
  render(<SheetHost />);
  expect(ask({})).toEqual([true]);
  // More than ten times the current price, and less than a tenth of it.
  const far = { trigger: 1001, stopLoss: 9 };
  const outcome = ask(far);
  await tap(/trigger price is/, 'Keep it');
  expect(outcome).toEqual([]);
  await tap(/stop-loss/i, 'Keep it');
  await waitFor(() => expect(outcome).toEqual([true]));
});

test('stops when the user wants to change a far price', async () => {
  render(<SheetHost />);
  const changed = ask({ stopLoss: 9 });
  await tap(/stop-loss/i, 'Change it');
  await waitFor(() => expect(changed).toEqual([false]));
  expect(report).toHaveBeenCalledExactlyOnceWith('create_order_modify_sl');
});

test('does not start a moving grid outside its range', async () => {
  render(<SheetHost />);
  const answers = ask({ isMoving: true });
  expect(await screen.findByText(/current price is below the lowest/)).toBeTruthy();
  await userEvent.click(screen.getByText('Got it'));
  await waitFor(() => expect(answers).toEqual([false]));
});
