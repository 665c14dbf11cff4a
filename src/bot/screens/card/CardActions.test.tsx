import { act, render, screen } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { checkOrderCloseable } from '@/earn/dual/bot/autoState';
import { canResume } from '@/earn/dual/bot/canResume';
import { closeDualBot, resumeDualBot } from '@/earn/dual/bot/endDualBot';
import { toDualBot } from '@/earn/dual/bot/toDualBot';
import { BotCard } from './BotCard';

vi.mock('@/earn/dual/bot/confirmClose', () => ({ confirmClose: () => of(true) }));
const { simulate } = exchangeForTests();

/** Loads the bots into the store from which `BotCard` reads them. */
const loadBots = () =>
  firstValueFrom(
    botOrders.storeFrom(
      queryAllBotOrdersV5({ status: 'running', orderTypes: ['dual_auto'], include_dual_auto: true }),
    ),
  );
const buttonTexts = () => screen.queryAllByRole('button').map((button) => button.textContent);

test('shows progress instead of actions until the server has processed a close, which can then be cancelled', async () => {
  const { orders } = await loadBots();
  // The demo user of the sandbox has such a bot.
  const bot = orders
    .map(toDualBot)
    .find((candidate) => candidate?.current_invest && checkOrderCloseable(candidate));
  if (!bot) throw new Error('No such bot runs');
  render(<BotCard id={bot.hm_order_id} />);
  const initialButtons = buttonTexts();
  expect(initialButtons).toContain('Add money');

  // The local state updates without a new request for the list.
  await act(() => closeDualBot(bot));
  // The actions after the closing, such as "Note", aren't offered yet.
  expect(buttonTexts()).not.toEqual(expect.arrayContaining(['Note']));
  screen.getByRole('status');

  // Long enough for the service to process the closing.
  await simulate('clock', { shift: 10_000 });
  await act(loadBots);
  expect(buttonTexts()).toEqual(expect.arrayContaining(['Keep it running', 'Note']));
  const closing = botOrders.get(bot.hm_order_id);
  const record = closing && toDualBot(closing);
  expect(record && canResume(record)).toBe(true);
  await act(() => resumeDualBot(record ?? bot));
  expect(buttonTexts()).toEqual(initialButtons);
});
