import { firstValueFrom, from, type Observable } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { areSettingsHidden, publishedOrder } from '@/bot/published/publishedBot';
import { isSecretBot } from '@/bot/share/hiddenSettings';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { getOrderInfoByShareId, GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { loadBotPoster } from './loadBotPoster';

// A timeout counts as hidden settings. It is disabled here, as test machines can be slow.
vi.mock('@/network/withTimeout', () => ({ withTimeout: <Answer,>(answer: Answer) => answer }));

exchangeForTests();

const get = <Value,>(answer: Observable<Value> | Promise<Value>) => firstValueFrom(from(answer));

test('excludes hidden settings from posters, links and public records', async () => {
  // Futures grids that the demo user has in the sandbox.
  const { orders } = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: ['future_grid_v4'] }));
  const [bot] = orders;
  if (!bot) throw new Error('No grid runs');
  const named = { id: bot.id, type: bot.orderType };

  expect(await isSecretBot(bot)).toBe(false);
  expect((await loadBotPoster(bot)).tags?.length).toBeGreaterThan(1);
  // Querying the bot must not publish it: the code means that it isn't published.
  await expect(get(publishedOrder(named).queryFn())).rejects.toMatchObject({ code: 40000300 });

  expect(await publishForTests(bot, { share: '12.5', isHidden: true })).toMatchObject({ status: 'accepted' });
  // Only the tag with the bot's type is left. `choices` are settings that the user could add to the poster.
  expect(await loadBotPoster(bot)).toMatchObject({ tags: [expect.anything()], choices: undefined });
  const shown = await get(publishedOrder(named).queryFn());
  expect(shown && areSettingsHidden(shown)).toBe(true);
  const { shared_id, share_ratio, enable_follow_closed } = await get(
    GridV4FuturesShareRatio.getOrderShareInfo(bot.id, bot.orderType),
  );
  // The server returns the share of 12.5% as a fraction. Publishing keeps the stored value of `enable_follow_closed`, which lets
  // others copy the bot after it has closed.
  expect([Number(share_ratio), enable_follow_closed]).toEqual([0.125, true]);
  const { parseOrder } = await get(getOrderInfoByShareId(String(shared_id)));
  expect(parseOrder && hasVisibleSettings(parseOrder)).toBe(false);
});
