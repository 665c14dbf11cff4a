/*
 * Tests the descriptions of changed settings in a recurring plan. The first test gives
 * `adjustmentText` single records, and the second changes a running plan and looks for the
 * resulting records in the list.
 */
import { render, screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { changePurchase, purchasesByCoin } from '@/bot/change/adjust/recurringPlan';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { day, second } from '@/network/clock/spans';
import { adjustmentText, PlanAdjustments } from './PlanAdjustments';

exchangeForTests();

// `day / second` is 86,400, as intervals are counted in seconds. A highest price of 0.00 means
// that the limit was removed, so the value after the colon is empty.
test.each([
  // If a record contains several settings, only one is described: the interval before the amount.
  [{ interval: day / second, amount: '10' }, 'Another interval: 1 day'],
  // An interval of 0 is unchanged.
  [{ interval: 0, amount: '10.50' }, 'New amount for each purchase: 10.5 USDT'],
  [{ interval: 0, priceLimit: '70000' }, 'Another highest price: 70,000 USDT'],
  [{ interval: 0, priceLimit: '0.00' }, 'No highest price any more: '],
])('describes %j as "%s"', (change, text) => {
  // Every setting is absent by default, and `change` then overrides those of the case.
  const { title, value } = adjustmentText(
    { base: undefined, amount: undefined, priceLimit: undefined, ...change },
    'USDT',
  );
  expect(`${title}: ${value}`).toBe(text);
});

test('records changes of a running plan', async () => {
  const { orders } = await firstValueFrom(
    queryAllBotOrdersV5({ status: 'running', orderTypes: ['enhanced_aip'] }),
  );
  const [bot] = orders;
  // The first coin of the plan. The empty defaults let a missing bot or purchase reach the error
  // below instead of failing while it is taken apart.
  const [[base, purchase] = []] = bot ? [...purchasesByCoin(bot)] : [];
  if (!bot || !base || !purchase) throw new Error('No plan runs');
  // Changes all three settings at once, so that each of them has to appear in the list.
  await changePurchase(bot, base, purchase, {
    interval: String(day / second),
    amount: '77',
    priceLimit: '500000',
  });
  render(<PlanAdjustments bot={bot} isVisible />);
  // The server has created one record for each changed setting.
  expect(await screen.findByText('77 USDT')).toBeTruthy();
  // The query above has waited for the records to load, so these can look at once.
  expect(screen.getByText(`${base} · Another highest price`)).toBeTruthy();
  expect(screen.getByText(`${base} · Another interval`)).toBeTruthy();
});
