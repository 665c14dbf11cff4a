import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { pairForTests as pair } from '@/market/catalogue/pairForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { TickerItem } from './TickerItem';

/** Pushes the price of a coin. `WireTicker` explains the field names. */
const push = (b: string, p: number) =>
  act(async () => {
    getTickerSocket().handleTickerData([
      { e: 'velkor.v2', b, q: 'USDT', p, u: p, c: 0.01, h: p, l: p, v: 1, w: p },
    ]);
    // Rows update once a second.
    await vi.advanceTimersByTimeAsync(1100);
  });
/** `dynamicSortKey` selects the last column: here the price change. */
const row = (symbol: string) => (
  <TickerItem symbol={pair(symbol)} focused dynamicSortKey="changed" onPress={() => {}} />
);

test('a reused row shows the new pair, and no longer updates with the previous one', async () => {
  vi.useFakeTimers();
  // There is no server: all prices come from `push`.
  setDependenciesForTests('http://127.0.0.1:9');
  await push('BTC', 70_000);
  const { rerender } = render(row('BTC/USDT'));
  expect(screen.getByText('70,000.00')).toBeTruthy();
  rerender(row('ETH/USDT'));
  expect(screen.queryByText('70,000.00')).toBeNull();
  await push('ETH', 3000);
  await push('BTC', 71_000);
  expect(screen.getByText('3,000.00')).toBeTruthy();
  await push('ETH', 3100);
  expect(screen.getByText('3,100.00')).toBeTruthy();
  vi.useRealTimers();
});

test.each([
  [0.0001, '0.0100%'],
  ['unknown', '--'],
] as const)('shows a funding rate of %s as %s, not the price change', async (rate, text) => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1:9');
  await push('BTC', 70_000);
  render(
    <TickerItem
      symbol={pair('BTC/USDT')}
      focused
      dynamicSortKey="fundingFee"
      // The funding rate, despite its name.
      futuresIndex={rate}
      onPress={() => {}}
    />,
  );
  expect(screen.getByText(text)).toBeTruthy();
  vi.useRealTimers();
});
