import { render, screen } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { StopLimitOrders } from './StopLimitOrders';

test('an order that has traded after its stop reads as filled', async () => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  lendForTests(sandbox.origin, signedIn);
  await sandbox.turn('price', { coin: 'SOL', factor: 0.3 });
  await sandbox.turn('clock', { shift: 5000 });
  render(<StopLimitOrders status="finished" />);
  expect(await screen.findByText('Filled')).toBeTruthy();
});
