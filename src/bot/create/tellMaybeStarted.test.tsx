/*
 * Runs `startBot` with a `create` that fails with `isUnknown`, and checks what the user reads in
 * the overlay and where its button leads. The mocks let the pair check, the confirmation and the
 * trading permission pass, so that the flow gets as far as sending.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import type { ExchangeOrderType } from '@/base/trade/orderTypes';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { lendForTests } from '@/network/dependency/lendForTests';
import type { OrderRequest } from './createOrder';
import { startBot } from './startBot';

vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: () => of(true) }));
vi.mock('./checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
vi.mock('./checks/pairState', () => ({ checkPairStates: () => true }));
// `startBot` falls back to this search because the bot below has no `find` of its own. As it fails
// too, the outcome stays unknown.
vi.mock('./findCreated', () => ({ findCreated: () => throwError(() => new Error('No line')) }));

const pair = { base: 'BTC', quote: 'USDT' };
/**
 * One coin more than the message names: the fourth becomes "+1".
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
  'whoever hears nothing of a new bot for %s reads which one it is, and is led there',
  async (_, request, type, told) => {
    lendForTests('http://127.0.0.1:9');
    render(<OverlayHost />);
    const started = startBot(
      {
        typed: {},
        build: () => request,
        // The only source of the "500 USDT" in the expected texts. `startBot` passes the summary
        // on only once it is confirmed.
        summary: () => ({ rows: [{ about: 'invested', title: '', value: '500 USDT' }] }),
        create: () => throwError(() => ({ isUnknown: true })),
      },
      { kind: { key: type, type } },
    );
    // Inside `act`, so that React has rendered the message before the text is looked up.
    await act(async () => expect((await started).end).toBe('unknown'));
    expect(screen.getByText(told)).toBeTruthy();
    await userEvent.click(screen.getByRole('button', { name: 'See my bots' }));
    await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('main', expect.anything()));
  },
);
