/*
 * Checks the parameter tab, the view of an ended position and the position list of a pair. The
 * first two tests convert a handwritten server answer with `transferOrderAPIToUI` and render it
 * directly, while the third opens an order and observes it through a hook. The chart is replaced
 * by a line of text and the page counts as active throughout.
 */
import { render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import * as clipboard from '@/component/toast/copyText';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { useOneClickPositionsOf } from '@/futures/screens/pairPage/useOneClickPositionsOf';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { queries } from '@/network/query/queries';
import { EndedPosition } from './EndedPosition';
import { OrderParams } from './OrderParams';

// Vitest moves these calls above the imports, so a factory can't use the variables of this file.
// The replacement prints the symbol it was given, which lets a test read the chosen pair.
vi.mock('@/futures/screens/components/ChartSection', () => ({
  ChartSection: ({ symbol }: { symbol: ExchangeSymbol }) => `chart of ${symbol.symbol}`,
}));
// Data is only loaded while the page is active.
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));
shareExchangeForTests();

test('shows the chart of the traded pair for a coin-margined position, not of the displayed one', () => {
  // The traded pair has the dollar side as its base and the coin as its quote, the inverse of what
  // users see.
  const data = { base: 'USDT.PERP', quote: 'BTC', side: 'SELL', quote_invest: '0.01', leverage: '5' };
  const order = transferOrderAPIToUI({ hm_order_id: '1', status: 'canceled', hm_order_data: data });
  render(
    <PhoneForTests>
      <OrderParams order={{ ...order, symbolMode: GridFuturesMode.coin_m }} />
    </PhoneForTests>,
  );
  expect(screen.getByText(/chart of USDT\.PERP\/BTC/)).toBeTruthy();
});

test('a cancelled trigger order shows its trigger price and its id for support', async () => {
  // Replaces the implementation too, so the click below doesn't reach a clipboard.
  const copy = vi.spyOn(clipboard, 'copyText').mockReturnValue(undefined);
  const id = '6650f1c2a9b34e0012d7c8aa';
  // The id is displayed while the order is settling.
  const data = { mode: 'Trigger', reason_by: 'CANCEL_TRIGGER', price: '40000', is_settling: true };
  const order = transferOrderAPIToUI({
    hm_order_id: id,
    status: 'canceled',
    hm_order_data: { base: 'BTC.PERP', quote: 'USDT', side: 'BUY', ...data },
  });
  render(<EndedPosition order={order} />);
  // The parent element holds the label and its value, so this proves that the price belongs to
  // this label.
  expect(screen.getByText('Trigger price').parentElement?.textContent).toMatch(/40,000/);
  // The button shows just the first and last four characters, but the whole id must be copied.
  await userEvent.click(screen.getByText('6650…c8aa'));
  expect(copy).toHaveBeenCalledWith(id);
});

test('the page of a pair lists a limit order that has not opened its position yet', async () => {
  const symbol = pairForTests('BTC.PERP/USDT');
  // Positions can only be opened once the leverage tiers are loaded.
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const money = { investInfo: { invest: '100' }, available: '1000' };
  // The expectation of `is_waiting_limit` holds only as long as this price isn't reached.
  const newPosition = { symbol, side: 'BUY', leverage: 10, mode: 'Limit', price: '40000', ...money } as const;
  // The callback replaces the default notice.
  const outcome = await openOneClick(newPosition, () => {});
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const { result } = renderHook(() => useOneClickPositionsOf(symbol));
  // For an array, `toMatchObject` also compares the length, so the pair must list exactly this one
  // position.
  await waitFor(() =>
    expect(result.current).toMatchObject([
      { hm_order_id: outcome.reply.hm_order_id, is_waiting_limit: true },
    ]),
  );
});
