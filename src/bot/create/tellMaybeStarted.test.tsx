import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { navigate } from '@/base/route/navigation';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { lendForTests } from '@/network/dependency/lendForTests';
import { startBot } from './startBot';

vi.mock('@/base/route/navigation', () => ({ navigate: vi.fn() }));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: () => of(true) }));
vi.mock('./identityGate', () => ({ CreateOrderPrepare: () => of(true) }));
vi.mock('./pairState', () => ({ checkPairStates: () => true }));
vi.mock('./findCreated', () => ({ findCreated: () => throwError(() => new Error('No line')) }));

test('whoever hears nothing of a new bot reads which one it is, and is led to where it would be', async () => {
  lendForTests('http://127.0.0.1:9');
  render(<OverlayHost />);
  const gridProParam = { type: 'future_hedge_grid', base: 'BTC.PERP', quote: 'USDT' };
  const started = startBot(
    {
      typed: {},
      build: () => ({ gridProParam }),
      summary: () => ({ rows: [{ about: 'invested', title: '', value: '500 USDT' }] }),
      create: () => throwError(() => ({ isUnknown: true })),
    },
    { kind: { key: 'future_hedge_grid', type: 'future_hedge_grid' } },
  );
  await act(async () => expect((await started).end).toBe('unknown'));
  expect(screen.getByText(/Hedge grid · BTC\/USDT · 500 USDT/i)).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'See my bots' }));
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('main', expect.anything()));
});
