import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { formRecordsForTests } from '@/bot/screens/change/formRecordsForTests';
import { SheetHost } from '@/component/sheet/SheetHost';
import BasketSheet from './BasketSheet';

exchangeForTests();

test('announces a trade for other shares, but not for another rule', async () => {
  const query = queryAllBotOrdersV5({ status: 'running', orderTypes: ['smart_rebalance'] });
  const [bot] = (await firstValueFrom(query)).orders;
  if (!bot) throw new Error('No basket runs');
  render(
    <>
      <BasketSheet {...formRecordsForTests(bot)} onDone={() => {}} />
      <SheetHost />
    </>,
  );
  const openConfirmation = async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Save the change' }));
    await screen.findByText('Change the bot?');
  };
  await userEvent.click(screen.getByRole('button', { name: /^Rebalance/ }));
  await userEvent.click(await screen.findByText('By momentum'));
  await openConfirmation();
  // The rule has shares of its own, by rank.
  expect(screen.getByText('Shares, the best coin first')).toBeTruthy();
  expect(screen.queryByText('The bot trades at once.')).toBeNull();
  await userEvent.click(screen.getByRole('button', { name: 'Cancel' }));

  const [firstLess] = screen.getAllByRole('button', { name: /^Less / });
  const [, secondMore] = screen.getAllByRole('button', { name: /^More / });
  if (!firstLess || !secondMore) throw new Error('The coins have no shares');
  await userEvent.click(firstLess);
  await userEvent.click(secondMore);
  await openConfirmation();
  expect(screen.getByText('The bot trades at once.')).toBeTruthy();
});
