/*
 * Closes a published and a private grid, and checks that `findNewAction` finds the closing of the
 * published one only.
 */
import { firstValueFrom, from } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { findNewAction } from './offerToComment';
import { publishForTests } from './publishForTests';

exchangeForTests();

test('offers to explain the closing of a published bot, but not of a private one', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }),
  );
  // Two of the demo user's grids.
  const [shared, own] = orders;
  if (!shared || !own) throw new Error('There are no two grids');
  // Followers pay 10% of their profit, and see the settings.
  await publishForTests(shared, { share: '10', isHidden: false });
  const results = [];
  for (const bot of [shared, own]) {
    // The status is kept with the result, so a missing action can't be mistaken for a closing that
    // failed.
    const { status } = await cancelSingleOrder(bot, { onOutcome: () => {} });
    // Must follow the closing within a minute, because older entries are ignored. A result of
    // `null` becomes `undefined` through `?.`.
    const newAction = await firstValueFrom(from(findNewAction(bot, 'close').queryFn()));
    results.push([status, newAction?.action]);
  }
  expect(results).toEqual([
    ['accepted', 'close'],
    ['accepted', undefined],
  ]);
});
