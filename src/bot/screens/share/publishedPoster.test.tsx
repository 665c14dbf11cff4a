/*
 * Checks the finished poster data against an exchange prepared for tests, without rendering any
 * view. One test takes the first bot of the hot ranking, builds its poster, then builds it again
 * with the chart request failing. The other takes a running copy and checks the avatar path of its
 * poster.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { loadBotPoster } from './loadBotPoster';
import { loadPublishedPoster } from './publishedPoster';

const sandbox = exchangeForTests();

test('the poster of a published bot contains its return and link, but no amounts', async () => {
  const [listed] = (await firstValueFrom(getHotBotRankList())).rows;
  if (!listed) throw new Error('Nobody lets others copy a bot');
  const poster = await loadPublishedPoster(listed);
  // An optional sign, digits with separators, then a percent sign: "+1,234.5%" passes, "12.5 USDT"
  // doesn't.
  expect(poster.main?.value).toMatch(/^[+-]?[\d.,]+%$/);
  expect(poster.tags?.[1]).toMatch(/^by \S/);
  expect(poster.link).toContain(`/copy_bot/${listed.type}/${listed.id}`);
  expect(poster.rows.filter(({ isAmount }) => isAmount)).toEqual([]);
  // Has to run before the fault below is simulated, as the curve comes from the chart request.
  expect(poster.curve?.length).toBeGreaterThan(1);

  // The poster is available even if the chart fails to load.
  await sandbox.simulate('faults', { path: '/kolTApi/trading_bot/history_chart', kind: 'errorCode' });
  expect((await loadPublishedPoster(listed)).title).toBe(poster.title);
});

test('the poster of a copy shows the avatar of its expert', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['copy_bot'] }),
  );
  const [copy] = orders;
  if (!copy) throw new Error('Nobody is followed');
  expect((await loadBotPoster(copy)).avatar).toMatch(/\/people\/.+\.svg$/);
});
