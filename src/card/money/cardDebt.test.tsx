/*
 * Checks the debt shown for cards, from picking it out of the account balances to formatting it.
 * The balances come from a mock, so each case decides what `useCardDebt` sees.
 */
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useCardFigures } from '@/card/useCardFigures';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { useCardDebt } from './useCardDebt';

// Vitest hoists this call above the imports, so the hook under test gets the mock.
vi.mock('@/wallet/balances/fullBalance', () => ({ useBalancesFull: vi.fn() }));

const snapshot = (debts: string): FullBalanceSnapshot => ({
  bot_account: {
    detail: [
      { type: 'spot', list: [{ coin: 'USDT', debts: '-900' }] },
      // Account of the Visa cards.
      { type: 'velkor_card', list: [{ coin: 'USDT', assets: '5', debts }] },
    ],
  },
});

test.each([
  // Debts of the spot account don't count.
  ['a debt stated for the issuer', snapshot('-40.5'), '40.5'],
  ['none', snapshot('0'), undefined],
  ['not loaded yet', undefined, undefined],
])('debt of cards: %s', (_, known, expected) => {
  // Must be set before rendering, as the hook reads it then. A debt of '-40.5' comes out without
  // its sign.
  vi.mocked(useBalancesFull).mockReturnValue(known);
  // "true": the page is active.
  expect(renderHook(() => useCardDebt('VISA', true)).result.current).toEqual(expected);
});

test('rounds debts up, so that paying the displayed amount settles them', () => {
  const { formatAmount, formatDebt } = renderHook(useCardFigures).result.current;
  // Paying 31.9608 would leave 0.000012 unpaid, so the debt becomes 31.9609; 40.5 is exact and
  // only gains a zero.
  expect([formatAmount('31.960812'), formatDebt('31.960812'), formatDebt('40.5')]).toEqual([
    '31.9608 USDT',
    '31.9609 USDT',
    '40.50 USDT',
  ]);
});
