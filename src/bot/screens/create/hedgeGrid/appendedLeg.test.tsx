import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { LegSheet } from './LegSheet';

exchangeForTests();

const running = {
  tab: 'long' as const,
  isOwn: true,
  range: { bottom: '30000', top: '150000', row: '10' },
  gridType: 'arithmetic',
  invest: '250',
};

test.each<[leverage: number, shown: string | RegExp]>([
  [3, '3x'],
  // What is suggested for less would be lost sooner.
  [100, /no recommendation/],
])(
  'a grid beside one with a leverage of %d has the same, also where it is suggested',
  async (leverage, shown) => {
    render(
      <LegSheet
        isAppended
        side="short"
        hedge={{ long: { ...running, leverage }, extraMargin: '' }}
        type="future_hedge_grid"
        symbol={pairForTests('BTC.PERP/USDT')}
        onSet={vi.fn()}
        onClose={vi.fn()}
      />,
    );
    expect(await screen.findByText(shown)).toBeTruthy();
    await userEvent.click(screen.getByRole('tab', { name: 'My own range' }));
    const choice = screen.getByRole('button', { name: /Leverage/ });
    expect(choice.textContent).toContain(`${leverage}x`);
    expect(choice.getAttribute('aria-disabled')).toBe('true');
  },
);
