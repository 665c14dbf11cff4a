import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { fingerprintOf } from '@/change/recovery/pendingRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { type HedgeLeg, legDedupeKeyOf } from './hedgeRequest';
import { LegSheet } from './LegSheet';

exchangeForTests();

/** One of the two grids ("legs") of a hedge bot. */
const existingLeg = {
  tab: 'long' as const,
  isCustom: true,
  range: { bottom: '30000', top: '150000', row: '10' },
  gridType: 'arithmetic',
  invest: '250',
};

test.each<[leverage: number, shown: string | RegExp]>([
  [3, '3x'],
  // Nothing is suggested for this leverage, and suggestions for a lower one would risk liquidation with it.
  [100, /no recommendation/],
])(
  'a grid added to a bot with a leverage of %d uses the same, also for suggestions',
  async (leverage, expectedText) => {
    render(
      <LegSheet
        isAppended
        side="short"
        hedge={{ long: { ...existingLeg, leverage }, extraMargin: '' }}
        type="future_hedge_grid"
        symbol={pairForTests('BTC.PERP/USDT')}
        onSet={vi.fn()}
        onClose={vi.fn()}
      />,
    );
    expect(await screen.findByText(expectedText)).toBeTruthy();
    await userEvent.click(screen.getByRole('tab', { name: 'My own range' }));
    const choice = screen.getByRole('button', { name: /Leverage/ });
    expect(choice.textContent).toContain(`${leverage}x`);
    expect(choice.getAttribute('aria-disabled')).toBe('true');
  },
);

// Grids with the same fingerprint count as the same request, so that only one would be created.
test('suggestions that differ only in their leverage have different fingerprints', async () => {
  const { get } = Network;
  const options = [2, 10].map((leverage) => ({ leverage, low: 40_000, high: 90_000, grid_count: 20 }));
  vi.spyOn(Network, 'get').mockImplementation((request) =>
    request.url.endsWith('/ai_strategy/') ? of([{ options }]) : get(request),
  );
  // Drops the suggestions that the first test has cached.
  await queries.drop(['futuresGridAI']);
  const onSet = vi.fn<(leg: HedgeLeg) => void>();
  // Decimals of amounts and costs.
  const symbol = pairForTests('BTC.PERP/USDT', { amount: 6, precisionCost: 2 });
  for (const name of ['2x', '10x']) {
    const { unmount } = render(
      <LegSheet
        side="long"
        hedge={{ extraMargin: '' }}
        type="future_hedge_grid"
        available="5000"
        onClose={vi.fn()}
        {...{ symbol, onSet }}
      />,
    );
    await userEvent.click(await screen.findByRole('tab', { name }));
    await userEvent.type(screen.getByRole('textbox', { name: /^Investment/ }), '1000');
    // The button has no effect while suggestions and limits load.
    await vi.waitFor(async () => {
      const { length } = onSet.mock.calls;
      await userEvent.click(screen.getByRole('button', { name: 'Add this grid' }));
      expect(onSet.mock.calls.length).toBeGreaterThan(length);
    });
    unmount();
  }
  const [lowLeverage, highLeverage] = onSet.mock.calls.map(([leg]) => fingerprintOf(legDedupeKeyOf(leg)));
  expect(highLeverage).not.toBe(lowLeverage);
});
