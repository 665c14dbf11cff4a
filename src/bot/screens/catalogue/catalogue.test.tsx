import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { useParams } from '@/base/route/useParams';
import { BotCatalogue } from './BotCatalogue';

exchangeForTests();

test('bots for dual investments begin with what their entry says', async () => {
  const DualStrategyPage = () => JSON.stringify(useParams('DualStrategyPage'));
  const user = await openPageForTests({ BotCatalogue, DualStrategyPage }, 'BotCatalogue');
  await user.click(screen.getByRole('tab', { name: 'Dual' }));
  await user.click(screen.getByText('Sell higher'));
  expect(await screen.findByText(/"side":"DUAL_BASE"/)).toBeTruthy();
});
