import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { changeFutureSymbolInfo } from '@/market/selection/changeFutureSymbolInfo';
import FuturesTradePage from './FuturesTradePage';

// A browser reports offsets as soon as they are known. The test environment has no layout.
class FakeResizeObserver {
  constructor(private notify: (changes: { target: Element; contentRect: object }[]) => void) {}
  observe = (target: Element) => this.notify([{ target, contentRect: { width: 300, height: 100 } }]);
  unobserve = () => {};
  disconnect = () => {};
}
// Stubbed before the first render, as all views share one observer.
vi.stubGlobal('ResizeObserver', FakeResizeObserver);

shareExchangeForTests({ isEnableManualAccount: true });

test.each([
  // Comes first: afterwards, the positions are cached, and rendered at once.
  ['does not scroll if the user touches it before the positions are rendered', true, []],
  ['scrolls to the positions once they are rendered', false, [100]],
])('a link that opens the page for the first time %s', async (_, isTouched, offsets) => {
  // Each view is 100 below the top of its parent.
  vi.spyOn(HTMLElement.prototype, 'offsetTop', 'get').mockImplementation(function offsetTop(
    this: HTMLElement,
  ) {
    return this.parentElement ? this.parentElement.offsetTop + 100 : 0;
  });
  const scroll = vi.spyOn(HTMLElement.prototype, 'scroll').mockReturnValue();
  changeFutureSymbolInfo('BTC.PERP/USDT');
  const params = { scrollToPosition: 'positions' };
  await openPageForTests({ Home: () => 'Home', Futures: FuturesTradePage }, 'Futures', params);
  if (isTouched) {
    const target = screen.getByText('Market');
    const touches = [{ identifier: 0, target }];
    fireEvent.touchStart(target, { touches, changedTouches: touches });
  }
  await screen.findByRole('tab', { name: /^Positions/ });
  // The offset is measured in a timer.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(scroll.mock.calls.map(([to]) => (to as ScrollToOptions).top)).toEqual(offsets);
});
