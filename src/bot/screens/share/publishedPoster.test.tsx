import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { getHotBotRankList } from '@/bot/published/rankings/rankings';
import { posterOfBot } from './botPoster';
import { posterOfPublished } from './publishedPoster';

const sandbox = exchangeForTests();

test("the picture of a leader's bot tells its return and the way to it, and nobody's money", async () => {
  const [listed] = (await firstValueFrom(getHotBotRankList())).rows;
  if (!listed) throw new Error('Nobody lets others copy a bot');
  const poster = await posterOfPublished(listed);
  expect(poster.main?.value).toMatch(/^[+-]?[\d.,]+%$/);
  expect(poster.tags?.[1]).toMatch(/^by \S/);
  expect(poster.link).toContain(`/copy_bot/${listed.type}/${listed.id}`);
  expect(poster.rows.filter(({ isAmount }) => isAmount)).toEqual([]);
  expect(poster.curve?.length).toBeGreaterThan(1);

  // What can't be told about it keeps nobody from sharing it.
  await sandbox.turn('faults', { path: '/kolTApi/trading_bot/history_chart', kind: 'errorCode' });
  expect((await posterOfPublished(listed)).title).toBe(poster.title);
});

test('the picture of a copy has the face of the expert whom it follows', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['copy_bot'] }),
  );
  const [copy] = orders;
  if (!copy) throw new Error('Nobody is followed');
  expect((await posterOfBot(copy)).face).toMatch(/\/people\/.+\.svg$/);
});
