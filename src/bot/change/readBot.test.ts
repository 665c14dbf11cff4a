import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { readBot } from './readBot';

exchangeForTests();

test('reads the current note of a dual investment bot, and its pair as in the list', async () => {
  const { orders } = await firstValueFrom(botOrders.ask(queryAllBotOrdersV5({ include_dual_auto: true })));
  const listed = orders.find(({ orderType }) => orderType === 'dual_auto');
  if (!listed) throw new Error('There is no such bot');
  // Another device changes and removes the note.
  for (const note of ['Patience', '']) {
    await firstValueFrom(DCAutoApi.modifyOrderNote(listed.id, listed.orderType, note));
    const latest = await firstValueFrom(readBot(listed));
    // The service of dual investments can name another quote coin than the list.
    expect(latest).toMatchObject({ base: listed.base, quote: listed.quote });
    expect(latest?.note ?? '').toBe(note);
  }
  // Without the list, such as after a reload of the page.
  botOrders.clear();
  expect(await firstValueFrom(readBot(listed))).toMatchObject({ base: listed.base, quote: listed.quote });
});
