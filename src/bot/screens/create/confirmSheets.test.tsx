import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { gridForTests } from '@/bot/grid/gridForTests';
import { SheetHost } from '@/component/sheet/SheetHost';
import { askPriceWarning } from './askPriceWarning';
import { confirmSpotGrid } from './confirmSpotGrid';

test('a bot is summed up, and its request goes on after a yes only', async () => {
  render(<SheetHost />);
  const request = { gridProParam: {} };
  const answers: unknown[] = [];
  const open = () =>
    act(() => void confirmSpotGrid(gridForTests, request).subscribe((answer) => answers.push(answer)));
  open();
  expect(await screen.findByText('1,000 USDT')).toBeTruthy();
  expect(screen.getByText('60%')).toBeTruthy();
  expect(screen.getByText('40%')).toBeTruthy();
  await userEvent.click(screen.getByText('Start the bot'));
  expect(answers).toEqual([request]);
});

test('a far price can be changed', async () => {
  render(<SheetHost />);
  const answers: unknown[] = [];
  const warning = { type: 'tpNonCompliance', reason: 'Far away' } as const;
  act(() => void askPriceWarning(warning, '150 USDT').subscribe((answer) => answers.push(answer)));
  await userEvent.click(await screen.findByText('Change it'));
  expect(answers).toEqual([false]);
});
