import { screen } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import MoveUSPage from './MoveUSPage';

test('offers no coins for sale and shows no counts while requests fail', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn);
  for (const path of ['/publicApiHost/spot_markets_us/', '/tradingBotApiHost/orders/statistical'])
    sandbox.faults.add({ path, kind: 'errorCode' });
  const user = await openPageForTests({ Start: () => 'Start', MoveUSPage }, 'MoveUSPage');
  await screen.findByText("We can't tell yet which coins move with you.");
  const failed = await screen.findByText("We can't tell yet what is still running.");
  // One for each category of open items.
  expect(screen.getAllByText('--')).toHaveLength(5);
  expect(screen.queryByRole('checkbox')).toBeNull();
  expect(screen.queryByRole('button', { name: /^Sell/ })).toBeNull();

  sandbox.faults.clear();
  await user.click(failed);
  expect(await screen.findByText('Open spot orders')).toBeTruthy();
  await expect.poll(() => screen.queryAllByText('--')).toEqual([]);
});
