/*
 * Checks that `readBot` returns a dual investment bot's current note, its pair and whether it is a
 * copy. Both tests first load the list through `botOrders` and later clear it, to cover reading
 * with and without a stored list.
 */
import { firstValueFrom, map } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllRuningBotOrders } from '@/bot/list/listRequests';
import { botOrders } from '@/bot/live/botOrders';
import { isFollow } from '@/bot/read/follows';
import { DCAutoApi } from '@/earn/dual/bot/autoRequests';
import { readBot } from './readBot';

exchangeForTests();

const listDualBots = async () => {
  const request = queryAllRuningBotOrders({ include_dual_auto: true }).pipe(map((orders) => ({ orders })));
  const { orders } = await firstValueFrom(botOrders.storeFrom(request));
  return orders.filter(({ orderType }) => orderType === 'dual_auto');
};

test('reads the current note of a dual investment bot, and its pair as in the list', async () => {
  const [listed] = await listDualBots();
  if (!listed) throw new Error('There is no such bot');
  // Another device changes and removes the note.
  for (const note of ['Patience', '']) {
    await firstValueFrom(DCAutoApi.modifyOrderNote(listed.id, listed.orderType, note));
    const latest = await firstValueFrom(readBot(listed));
    // The service of dual investments can name another quote coin than the list.
    expect(latest).toMatchObject({ base: listed.base, quote: listed.quote });
    // A removed note may be read as missing or as an empty text, and both count as removed.
    expect(latest?.note ?? '').toBe(note);
  }
  // Without the list, such as after a reload of the page.
  botOrders.clear();
  expect(await firstValueFrom(readBot(listed))).toMatchObject({ base: listed.base, quote: listed.quote });
});

test('recognises a copy among dual investment bots without the list, as if opened by a link', async () => {
  const listed = await listDualBots();
  const copies = listed.filter(isFollow).map(({ id }) => id);
  // Without this, the final comparison would also pass if the list had no copies, as two empty
  // arrays are equal.
  expect(copies).toHaveLength(1);
  botOrders.clear();
  // `Promise.all` keeps the order of `listed`, so the ids can be compared as arrays.
  const read = await Promise.all(listed.map((bot) => firstValueFrom(readBot(bot))));
  expect(read.flatMap((bot) => (bot && isFollow(bot) ? [bot.id] : []))).toEqual(copies);
});
