/*
 * Checks that the lists of spot orders stay readable when the exchange answers in unusual formats.
 * The first test switches the format of the sandbox and renders the lists in turn; the second
 * replaces a single response by hand.
 */
import { act, cleanup, render, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { Network } from '@/network/request/Network';
import { OpenSpotOrders } from './OpenSpotOrders';
import { SpotOrderHistory } from './SpotOrderHistory';
import { StopLimitOrders } from './StopLimitOrders';

const { simulate } = shareExchangeForTests({}, { startTime: Date.UTC(2026, 5, 1) });

const symbol = pairForTests('BTC/USDT');
const lists = {
  open: <OpenSpotOrders symbol={symbol} />,
  stops: <StopLimitOrders />,
  ended: <SpotOrderHistory symbol={symbol} />,
};
/** Orders with which the sandbox starts. */
const expectedTexts = {
  open: /0\.02 BTC at [5-9]\d,[\d.]+ USDT0 BTC filled/,
  stops: /10 SOL at the best price/,
  ended: /0\.43\d* ETH at 2,/,
};

// Each kind changes the format of all responses: see `sandbox/contracts/responseVariants.ts`.
test.each([
  ['swappedTypes', expectedTexts],
  ['missingNumbers', { open: /-- BTC at -- USDT-- BTC filled/, stops: /-- SOL at the best price/ }],
  // Without `ended`: types are replaced in the records of ended orders, too, and the app omits orders of unknown types.
  ['unknownValues', { open: expectedTexts.open, stops: expectedTexts.stops }],
  ['numericIds', expectedTexts],
  ['lastCursorNull', expectedTexts],
])('with %s responses, shows the orders and "--" for unknown numbers', async (kind, shown) => {
  // Must precede rendering, as the lists send their requests once they are drawn.
  await simulate('responses', { kind });
  for (const [name, wanted] of Object.entries(shown)) {
    const { container } = render(lists[name as keyof typeof lists]);
    // `textContent` joins neighbouring texts without a space, hence patterns such as `USDT0 BTC
    // filled`, where the size and price meet the note below them.
    await waitFor(() => expect(container.textContent).toMatch(wanted), { timeout: 5000 });
    expect(container.textContent).not.toMatch(/NaN|undefined/);
    // Unmounts the list before the next one is rendered, so that just one is on the screen at a
    // time.
    act(cleanup);
  }
});

test('shows "--" for the amount of a market purchase by value that ended without a fill', async () => {
  // The server has no record of the value.
  const order = { id: '1', symbol: 'BTC/USDT', side: 'buy', type: 'market', status: 'canceled' };
  // Kept before the spy is installed. Calling `Network.get` inside the mock would call the mock
  // again, without end.
  const { get } = Network;
  // Only the request for closed orders gets the made-up record; the others still reach the
  // sandbox.
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.includes('/closed_orders/')
      ? of({ code: 0, data: [{ ...order, amount: '0', filled: '0', cost: '0', timestamp: 1 }] })
      : get(request),
  );
  render(lists.ended);
  // A string must match the element's whole text, so "0 BTC at the best price" would fail here:
  // the recorded amount of 0 has to appear as unknown.
  expect(await screen.findByText('-- BTC at the best price')).toBeTruthy();
});
