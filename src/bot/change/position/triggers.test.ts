/*
 * Adds funds to a running grid with a trigger price below the market, so that the addition stays
 * pending, then cancels it and expects an empty list.
 */
import { expect, test } from 'vitest';
import { adjustGrid } from '@/bot/change/adjust/adjustFuturesGrid';
import {
  accepted,
  gridExchangeForTests,
  gridOf,
  ignoreOutcome,
  openGrid,
  read,
} from '@/bot/change/runningGridsForTests';
import { addFundsParams } from './add';
import { cancelTriggers } from './triggers';

gridExchangeForTests();

test('cancels a pending addition of funds', async () => {
  const bot = await openGrid();
  const condition = String(Math.round(gridOf(bot).initPrice * 0.9));
  await adjustGrid(bot, addFundsParams(bot, { investment: '100', condition }), ignoreOutcome);
  // "-1": the funds are added when the price has fallen to the condition.
  expect(gridOf(await read(bot)).invest_in_triggers).toMatchObject([
    { condition, condition_direction: '-1' },
  ]);
  // `bot` dates from before the addition, so its triggers would count as changed and nothing would
  // be sent.
  expect(await cancelTriggers(await read(bot), 'in', ignoreOutcome)).toMatchObject(accepted);
  expect(gridOf(await read(bot)).invest_in_triggers).toEqual([]);
});
