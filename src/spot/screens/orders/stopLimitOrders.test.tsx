import { render, screen } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { PagedRows } from '@/component/list/PagedRows';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { useStopLimitProOrders } from '@/spot/orders/stopLimitPro';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { StopLimitOrder } from './StopLimitOrders';

const EndedOrders = () => (
  <PagedRows pages={useStopLimitProOrders('finished')} emptyState="">
    {(order) => <StopLimitOrder key={order.id} order={order} />}
  </PagedRows>
);

test('shows a stop-limit order as filled after it has traded', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  // The demo account has an order that sells SOL if its price falls by 40%.
  await sandbox.simulate('price', { coin: 'SOL', factor: 0.3 });
  await sandbox.simulate('clock', { shift: 5000 });
  render(<EndedOrders />);
  expect(await screen.findByText('Filled')).toBeTruthy();
});
