/*
 * Renders the three lists of spot orders against a sandbox server whose answers change their
 * format from case to case. One server serves all cases, so each case sets its own format before
 * it renders anything.
 */
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { tellUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { OpenSpotOrders } from './OpenSpotOrders';
import { SpotOrderHistory } from './SpotOrderHistory';
import { StopLimitOrders } from './StopLimitOrders';

let sandbox: Sandbox;
beforeAll(async () => {
  // Months count from zero in `Date.UTC`, so 5 is June.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

const symbol = pairForTests('BTC/USDT');
const lists = {
  open: <OpenSpotOrders symbol={symbol} />,
  stops: <StopLimitOrders />,
  ended: <SpotOrderHistory symbol={symbol} />,
};
/**
 * The price is left open where it can vary: `[5-9]\d,\d+` accepts 60,000 as well as 75,123.
 */
const told = {
  open: /0\.02 BTC at [5-9]\d,\d+/,
  stops: /10 SOL at the best price/,
  ended: /0\.43\d* ETH at 2,/,
};

// A case checks only the lists that it names. `noFigures` and `newWords` have no `ended`, so the
// loop never renders the history for them.
test.each([
  ['swapped', told],
  ['noFigures', { open: /-- BTC at -- USDT/, stops: /-- SOL at the best price/ }],
  ['newWords', { open: told.open, stops: told.stops }],
  ['numberIds', told],
  ['endsWithNull', told],
])('servers that answer with %s: orders are there, and no figure is made up', async (kind, shown) => {
  await sandbox.turn('answers', { kind });
  tellUserChange();
  signInForTests(sandbox.origin, signedIn);
  for (const [name, wanted] of Object.entries(shown)) {
    const { container } = render(lists[name as keyof typeof lists]);
    await waitFor(() => expect(container.textContent).toMatch(wanted), { timeout: 5000 });
    // Runs after the wait, when the orders have been drawn, because an empty list would pass
    // without proving anything.
    expect(container.textContent).not.toMatch(/NaN|undefined/);
    act(cleanup);
  }
});
