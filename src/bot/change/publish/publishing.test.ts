/*
 * Publishes a running grid, closes it, and then submits terms with late copies off, on, off and
 * off again. The result depends on the terms stored by the call before, so the order matters.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { publishForTests } from './publishForTests';

exchangeForTests();

test('changes the terms of an ended bot as long as others can still copy it', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }),
  );
  const [bot] = orders;
  if (!bot) throw new Error('No grid runs');
  const publishWith = async (canCopyAfterClose: boolean) => {
    const outcome = await publishForTests(bot, { share: '10', isHidden: false, canCopyAfterClose });
    // Gives `false` for outcomes without an `error` property.
    return [outcome.status, 'error' in outcome && outcome.error];
  };
  expect(await publishWith(false)).toEqual(['accepted', false]);
  await cancelSingleOrder(bot, { onOutcome: () => {} });
  // Old and new terms both forbid late copies, so the check in `publish` throws before anything is
  // sent.
  expect(await publishWith(false)).toEqual(['rejected', { code: -2011 }]);
  expect(await publishWith(true)).toEqual(['accepted', false]);
  // The owner can turn off late copies.
  expect(await publishWith(false)).toEqual(['accepted', false]);
  // The call before has stored `false`, so this is the same case as the first rejection.
  expect(await publishWith(false)).toEqual(['rejected', { code: -2011 }]);
});
