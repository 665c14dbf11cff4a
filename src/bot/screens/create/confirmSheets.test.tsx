import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import type { GridForm } from '@/bot/grid/gridForm';
import { SheetHost } from '@/component/sheet/SheetHost';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { askPriceWarning } from './askPriceWarning';
import { confirmSpotGrid } from './confirmSpotGrid';

const symbol = {
  base: 'BTC',
  quote: 'USDT',
  baseDisplay: 'BTC',
  quoteDisplay: 'USDT',
  precision: 2,
  amount: 4,
};
const form: GridForm = {
  botType: 'grid_v5',
  symbol: symbol as ExchangeSymbol,
  top: '200',
  bottom: '100',
  count: '3',
  gridType: 'arithmetic',
  trend: 'long',
  earnCoin: 'USDT',
  invest: '1000',
  currentPrice: 150,
};

test('a bot is summed up, and its request goes on after a yes only', async () => {
  render(<SheetHost />);
  const request = { gridProParam: {} };
  const answers: unknown[] = [];
  const open = () =>
    act(() => void confirmSpotGrid(form, request).subscribe((answer) => answers.push(answer)));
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
