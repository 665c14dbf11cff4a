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

test('the page tells the chances, and what has come of the orders that it is opened with', async () => {
  await openPageForTests({ Home: () => 'Home', FeedUsElectionPage }, 'FeedUsElectionPage', {
    orders: 'prediction-2,prediction-3,unknown',
  });
  expect(await screen.findAllByText(/^\d\d%$/)).toHaveLength(2);
  await screen.findByText('Sold');
  await screen.findByText('Failed');
  // The failed one has no profit, which is not the same as 0.
  expect(screen.getAllByText(/^([+-]\d+\.\d\d|--)$/).map((text) => text.textContent === '--')).toEqual([
    false,
    true,
  ]);
  // One that can't be read leaves the others.
  await screen.findByRole('button', { name: /load/i });
});
