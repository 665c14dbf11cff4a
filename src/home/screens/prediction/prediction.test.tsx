import { screen } from '@testing-library/react';
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { startSandbox } from '../../../../sandbox/startSandbox';
import FeedUsElectionPage from './FeedUsElectionPage';

beforeEach(async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin);
});

test('shows the probabilities, and the results of the given orders', async () => {
  // The first order was sold, the second one failed, and the third one doesn't exist.
  await openPageForTests({ Home: () => 'Home', FeedUsElectionPage }, 'FeedUsElectionPage', {
    orders: 'prediction-2,prediction-3,unknown',
  });
  // One for each of the two markets.
  expect(await screen.findAllByText(/^\d\d%$/)).toHaveLength(2);
  await screen.findByText('Sold');
  await screen.findByText('Failed');
  // The failed order has no profit, which differs from 0. Nothing was invested, and no price paid.
  expect(screen.getAllByText(/^([+-]\d+\.\d\d|--)$/).map((text) => text.textContent === '--')).toEqual([
    false,
    true,
    true,
    true,
  ]);
  // An order that can't be loaded doesn't hide the others.
  await screen.findByRole('button', { name: /load/i });
});
