/*
 * Checks that `RankedFuturesForm` keeps paying with the bonus the user selected after the list of
 * bonuses shrinks. The bonus hook is mocked to return a list the test controls, and
 * `PresetGridForm` is reduced to a line of text naming the payer, while the tabs are the real
 * ones.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { findBotKind } from '@/bot/screens/create/botKinds';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { toBonus, useBonusesFor } from '@/rewards/bonuses/bonuses';
import RankedFuturesForm from './RankedFuturesForm';

// Replaces only the hook. The other exports stay real, as the test needs `toBonus` and the form
// needs `INVEST_COIN`.
vi.mock('@/rewards/bonuses/bonuses', async (load) => ({
  ...(await load<object>()),
  useBonusesFor: vi.fn(),
}));
vi.mock('./StrategyInfoView', () => ({ StrategyInfoView: () => null }));
vi.mock('@/bot/screens/copy/LeaderSettings', () => ({ LeaderSettings: () => null }));
// Shows only who pays for the grid.
vi.mock('./PresetGridForm', () => ({
  // `children` must still be drawn, because the form passes the payment tabs through them.
  PresetGridForm: ({ payment, children }: { payment: { bonusId?: string }; children: unknown }) => [
    `Paid by ${payment.bonusId ?? 'the user'}`,
    children,
  ],
}));
// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('keeps the selected bonus when another one disappears', async () => {
  const [first, second] = ['100', '50'].map((amount, i) =>
    toBonus({ bonus_id: `bonus ${i + 1}`, bonus_amount: amount }),
  );
  if (!first || !second) throw new Error('The bonuses could not be read');
  const offer = (bonuses: (typeof first)[]) =>
    vi.mocked(useBonusesFor).mockReturnValue({ bonuses, isLoading: false, error: null, refetch: vi.fn() });
  // With no `seed`, the form falls back to the copy type "ratio_rank", and the user's own money is
  // the first payment. Without `rankedBot` it would show just a notice.
  const props: BotFormProps = {
    kind: findBotKind('future_grid_v4')!,
    symbol: pairForTests('BTC.PERP/USDT'),
    seed: undefined,
    params: { botParams: { rankedBot: { id: '7' } as PublishedBot } },
    start: vi.fn(),
  };
  offer([first, second]);
  const { rerender } = render(<RankedFuturesForm {...props} />);
  expect(screen.getByText(/Paid by the user/)).toBeTruthy();
  await userEvent.click(screen.getByRole('tab', { name: /50/ }));
  expect(screen.getByText(/Paid by bonus 2/)).toBeTruthy();
  // Bonus 2 moves from second to first place, so a selection remembered by position would no
  // longer point to it.
  offer([second]);
  // The mocked hook can't trigger a render itself, so the new list takes effect only through this
  // one.
  rerender(<RankedFuturesForm {...props} />);
  expect(screen.getByText(/Paid by bonus 2/)).toBeTruthy();
  expect(screen.getByRole('tab', { selected: true }).textContent).toMatch(/50/);
});
