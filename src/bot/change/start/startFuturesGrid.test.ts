import { expect, test } from 'vitest';
import { accepted, gridExchangeForTests, ignoreOutcome, openGrid } from '@/bot/change/runningGridsForTests';
import { startNow } from './startFuturesGrid';

gridExchangeForTests();

test('starts a waiting grid once, and only with a current price', async () => {
  // The price is far above this condition.
  const waiting = await openGrid({ condition: '20000' });
  const stopsToRemove: never[] = [];
  const start = (bot: typeof waiting) => startNow(bot, stopsToRemove, ignoreOutcome);
  // `done` counts the accepted requests.
  const rejected = { status: 'rejected', done: 0 };
  // Without a price, it is unknown which stops the grid would reach.
  expect(await start({ ...waiting, base: 'SOL.PERP' })).toMatchObject(rejected);
  expect(await start(waiting)).toMatchObject(accepted);
  expect(await start(waiting)).toMatchObject(rejected);
});
