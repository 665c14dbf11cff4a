/*
 * Checks that saving a new rule in the basket form first opens a confirmation that describes this
 * rule. It takes a running basket from the bot list, switches it to the momentum rule and presses
 * save, but never confirms.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { SheetHost } from '@/component/sheet/SheetHost';
import BasketSheet from './BasketSheet';

exchangeForTests();

test('shows the new rule before it applies', async () => {
  const query = queryAllBotOrdersV5({ status: 'running', orderTypes: ['smart_rebalance'] });
  const [bot] = (await firstValueFrom(query)).orders;
  if (!bot) throw new Error('No basket runs');
  render(
    <>
      <BasketSheet order={bot} onDone={() => {}} />
      <SheetHost />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: /^Rebalance/ }));
  await userEvent.click(await screen.findByText('By momentum'));
  await userEvent.click(screen.getByRole('button', { name: 'Save the change' }));
  // The confirmation opens asynchronously, so the test waits for its title. After that, the text
  // about the shares can be read at once.
  await screen.findByText('Change the bot?');
  // The rule has shares of its own, by rank.
  expect(screen.getByText('Shares, the best coin first')).toBeTruthy();
});
