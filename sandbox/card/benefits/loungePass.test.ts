/*
 * Follows a lounge pass from its purchase with card points to the display of its code. Points are
 * taken at redeeming, and a matching verification has to come before each display.
 */
import { expect, test } from 'vitest';
import { addDemoCard } from '../demoCardForTests';
import { openCards } from '../forTests';

/** In hours, the unit of `passHours`. */
const minute = 1 / 60;

test('redeems a lounge pass once and shows its code only after a recent verification', async () => {
  const setup = await openCards();
  const { ask, confirm, passHours } = setup;
  // Enough for one pass at 100 points, but not for a second: 50 remain.
  const card = addDemoCard(setup, 'VIP', { points: 150 });
  const redeem = (id: string) =>
    ask('card/equity/redeem', { equity_id: 'PRIORITY_PASS', client_order_id: id });
  const showCode = () => ask('card/equity/redeem_detail', { equity_id: 'PRIORITY_PASS' });

  expect(await redeem('a')).toMatchObject({ cur_exchange_times: 1 });
  await redeem('a');
  // The pass costs 100 points. The repeated request isn't charged.
  expect(card.points).toBe(50);
  await expect(redeem('b')).rejects.toThrow('not enough points');

  await expect(showCode()).rejects.toThrow('invalid transaction');
  // The verification is bound to the pass it names, so one for another doesn't show this code.
  await confirm('visa_card_view_rewards', { equity_id: 'ANOTHER' });
  await expect(showCode()).rejects.toThrow('invalid transaction');
  await confirm('visa_card_view_rewards', { equity_id: 'PRIORITY_PASS' });
  expect((await showCode()).redeem_code).toMatch(/^VP-\w{12}$/);
  // The display above used up the verification.
  await expect(showCode()).rejects.toThrow('invalid transaction');
  await confirm('visa_card_view_rewards', { equity_id: 'PRIORITY_PASS' });
  // The verification counts as recent for five minutes.
  passHours(6 * minute);
  await expect(showCode()).rejects.toThrow('invalid transaction');
});
