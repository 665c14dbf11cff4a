import { act, cleanup, render, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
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
  // The types of ended orders are unknown, too, and the app omits such orders.
  ['unknownValues', { open: expectedTexts.open, stops: expectedTexts.stops }],
  ['numericIds', expectedTexts],
  ['lastCursorNull', expectedTexts],
])('with %s responses, shows the orders and "--" for unknown numbers', async (kind, shown) => {
  await simulate('responses', { kind });
  for (const [name, wanted] of Object.entries(shown)) {
    const { container } = render(lists[name as keyof typeof lists]);
    await waitFor(() => expect(container.textContent).toMatch(wanted), { timeout: 5000 });
    expect(container.textContent).not.toMatch(/NaN|undefined/);
    act(cleanup);
  }
});
