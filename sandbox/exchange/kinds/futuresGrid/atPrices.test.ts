import { expect, test } from 'vitest';
import type { JsonObject } from '../../../market/wire';
import { checkBooks, user } from '../forTests';
import { at, gridRequests, openBot, price } from './gridsForTests';

test('delayed additions and reductions wait for their price', () => {
  const { act, check, read, step } = openBot(gridRequests.rising);
  const delayedAddition = { type: 'invest_in_trigger', quote_investment: '500' };
  act('adjust_params', { ...delayedAddition, condition: at(0.9) });
  // Replaces the first addition.
  act('adjust_params', { ...delayedAddition, condition: at(0.98) });
  const reduction = { amount: '0.02', condition: at(1.05) };
  const pnl = (body: JsonObject) => Number(check('reduce', body).estimate_pnl);
  // The estimated profit is for the price of the condition.
  expect(pnl(reduction) - pnl({ amount: '0.02' })).toBeCloseTo(price * 0.05 * 0.02, 0);
  act('reduce', reduction);
  // Direction -1: the price has to fall to the condition.
  expect(read()).toMatchObject({
    invest_in_triggers: [{ condition: at(0.98), condition_direction: '-1' }],
    invest_out_triggers: [{ condition: at(1.05), condition_direction: '1' }],
  });
  step(0.97);
  expect(read()).toMatchObject({ quote_investment: '3500', invest_in_triggers: [] });
});

test('records a delayed addition that fails, and executes the reduction at the same price', () => {
  const { act, read, step, cash, holding, exchange } = openBot(gridRequests.rising);
  const delayedAddition = { type: 'invest_in_trigger', quote_investment: '500' };
  act('adjust_params', { ...delayedAddition, condition: at(0.98) });
  act('reduce', { amount: '0.02', condition: at(1.05) });
  step(0.97);
  act('adjust_params', { ...delayedAddition, quote_investment: '20000', condition: at(1) });
  exchange.ledger.empty(`${user}/spot`, 'house', 'withdrawal');
  // Meets both conditions: the addition fails for lack of money, the reduction succeeds.
  step(1.1);
  expect(read()).toMatchObject({ invest_in_triggers: [], invest_out_triggers: [] });
  expect(Number(read().quote_investment)).toBeLessThan(3500);
  // The balance was empty, so this is the payout of the reduction.
  expect(cash()).toBeGreaterThan(100);
  const { results } = holding.bot.lists!.adjust_record_list!({}) as { results: JsonObject[] };
  // An addition is recorded as `adjust_params` once it has reached its price.
  expect(results.map(({ type, status }) => `${String(type)} ${String(status)}`)).toEqual(
    expect.arrayContaining([
      'partial_liquidation success',
      'invest_in_trigger error',
      'adjust_params success',
      'open success',
    ]),
  );
  checkBooks(exchange);
});
