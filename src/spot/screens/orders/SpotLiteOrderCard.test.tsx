/*
 * Checks how the card words the slippage limit of an open one-click order, whether set, turned off
 * or missing.
 */
import { render } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SpotLiteOrderCard } from './SpotLiteOrderCard';

beforeEach(() => setDependenciesForTests('http://localhost'));

// Limits are fractions in text form: 0.005 × 100 = 0.5%. "0" and a missing limit must stay
// distinguishable.
test.each([
  ['0.005', 'Limit 0.5%'],
  ['0', 'Limit Off'],
  [undefined, 'Limit --'],
])('for a slippage limit of %s, shows "%s"', (slippage, text) => {
  const hm_order_data = { side: 'buy', spending: '100', cost: '0', slippage };
  const order = {
    hm_order_id: '1',
    status: 'open',
    create_time: 0,
    base: 'BTC',
    quote: 'USDT',
    hm_order_data,
  };
  const { container } = render(<SpotLiteOrderCard order={order} />);
  expect(container.textContent).toContain(text);
});
