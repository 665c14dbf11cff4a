/*
 * Checks what the user sees when the request to create a bot gets no clear answer. The mocks let
 * `startBot` get past its confirmation and checks to `create`, which fails with `isUnknown`, and
 * the lookup of the created bot fails too. Each case must then end with the status "unknown", a
 * text that identifies the bot, and a button that leads to the list.
 */
import { act, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { OrderRequest } from '@/bot/create/createOrder';
import { startBot } from '@/bot/create/startBot';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';

vi.mock('./confirmBot', () => ({ confirmBot: () => of(true) }));
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
vi.mock('@/bot/create/checks/pairState', () => ({ checkPairStates: () => true }));
// The app can't find out whether the bot was created.
vi.mock('@/bot/create/findCreated', () => ({ findCreated: () => throwError(() => new Error('No line')) }));

const pair = { base: 'BTC', quote: 'USDT' };
/**
 * Four equal shares of 0.25 add up to 1. The expected text names three coins and counts the fourth
 * as "+1".
 */
const portfolio = ['BTC', 'ETH', 'SOL', 'BNB'].map((base) => ({ base, percent: '0.25' }));

test.each<[string, OrderRequest, ExchangeOrderType, RegExp]>([
  [
    'a pair',
    { gridProParam: { ...pair, type: 'future_hedge_grid', base: 'BTC.PERP' } },
    'future_hedge_grid',
    /Hedge grid · BTC\/USDT · 500 USDT/i,
  ],
  [
    'a basket',
    { smartRebalance: { ...pair, portfolio } },
    'smart_rebalance',
    /Rebalancing · BTC, ETH, SOL \+1 · 500 USDT/,
  ],
])(
  'if the response for a new bot with %s is lost, shows which bot it is, with a link to the list',
  async (_, request, type, description) => {
    // All other requests fail, as no server listens at this address.
    setDependenciesForTests('http://127.0.0.1:9');
    // Starts on the markets page, so that arriving at `main` can only come from the button.
    const user = await openPageForTests({ main: () => 'Bots', CoinMarket: () => 'Markets' }, 'CoinMarket');
    // Not awaited yet: the promise is awaited inside `act` below, so that React applies the
    // resulting updates before the text is looked up.
    const started = startBot(
      {
        typed: {},
        build: () => request,
        summary: () => ({ rows: [{ about: 'invested', title: '', value: '500 USDT' }] }),
        // The response is lost.
        create: () => throwError(() => ({ isUnknown: true })),
      },
      { kind: { key: type, type } },
    );
    await act(async () => expect((await started).status).toBe('unknown'));
    expect(screen.getByText(description)).toBeTruthy();
    await user.click(screen.getByRole('button', { name: 'See my bots' }));
    await vi.waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe('main'));
  },
);
