import { render, screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { BotListRow } from './BotListRow';

exchangeForTests();

test('omits the buttons of a bot that appears during fast scrolling until the list is slow again', async () => {
  const request = queryAllBotOrdersV5({
    status: 'running',
    orderTypes: ['dual_auto'],
    include_dual_auto: true,
  });
  const { orders } = await firstValueFrom(botOrders.storeFrom(request));
  const [first = '', second = ''] = orders.map(({ id }) => id);
  const row = (id: string, isFast: boolean) => <BotListRow {...{ id, isFast }} index={0} isCompact={false} />;
  const hasMenu = () => screen.queryByRole('button', { name: /^More/ }) !== null;
  const { rerender } = render(row(first, false));
  expect(hasMenu()).toBe(true);
  rerender(row(second, true));
  expect(hasMenu()).toBe(false);
  rerender(row(second, false));
  expect(hasMenu()).toBe(true);
  // A complete card stays complete.
  rerender(row(second, true));
  expect(hasMenu()).toBe(true);
  rerender(row(first, false));
  expect(hasMenu()).toBe(true);
});
