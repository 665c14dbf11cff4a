/*
 * Checks when a row of the bot list shows its menu button. The context of the list is replaced by
 * a stub whose scroll offset is a variable, and fake timers decide how much time passes without
 * movement.
 */
import { act, render, screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { BotListRow } from './BotListRow';

exchangeForTests();

/** Scroll position of the list around the row. */
let offset = 0;
vi.mock('@shopify/flash-list', async (importOriginal) => {
  // Reads `offset` at each call, so the test can scroll by assigning to it.
  const list = { getAbsoluteLastScrollOffset: () => offset, getLayout: () => undefined };
  const library = {
    ...(await importOriginal<object>()),
    useFlashListContext: () => ({ getRef: () => list }),
  };
  return { ...library, default: library };
});

test('omits the buttons of a bot that appears during scrolling until the list stands still', async () => {
  const request = queryAllBotOrdersV5({
    status: 'running',
    orderTypes: ['dual_auto'],
    include_dual_auto: true,
  });
  const { orders } = await firstValueFrom(botOrders.storeFrom(request));
  const [first = '', second = ''] = orders.map(({ id }) => id);
  const row = (id: string) => <BotListRow id={id} index={0} isCompact={false} />;
  const hasMenu = () => screen.queryByRole('button', { name: /^More/ }) !== null;
  // Starts after the request, so that its response doesn't depend on fake time.
  vi.useFakeTimers();
  const { rerender } = render(row(first));
  expect(hasMenu()).toBe(true);
  offset = 600;
  // A complete card stays complete.
  rerender(row(first));
  expect(hasMenu()).toBe(true);
  // The same row instance gets another bot, as when a list recycles its rows.
  rerender(row(second));
  expect(hasMenu()).toBe(false);
  // The offset stays at 600 meanwhile, so the list counts as still.
  act(() => vi.advanceTimersByTime(100));
  expect(hasMenu()).toBe(true);
  vi.useRealTimers();
});
