import { expect, test } from 'vitest';
import { friendId } from '../../account/accounts';
import { houseAccount } from '../../exchange/ledger';
import { formatMoney, money } from '../../exchange/money';
import { jsonObjectsIn } from '../../market/wire';
import { cardAccountOf, cardCoin, heldAccountOf } from '../cards/cards';
import { addDemoCard } from '../demoCardForTests';
import { openCards } from '../forTests';

/** In hours, the unit of `passHours`. */
const day = 24;

test('a VIP card keeps its higher rate until the month ends', async () => {
  const { exchange, askAsFriend } = await openCards();
  // The friend's card, whose payments reached 100 USDT in the middle of May. This raises the rate of 6% to 7%.
  const [card] = exchange.cards.ownedBy(friendId);
  const { records } = await askAsFriend(`card/profit_history?card_id=${card?.id}`);
  // The latest first. The sandbox starts on 1 June.
  const lastDaysOfMay = jsonObjectsIn(records).slice(0, 10);
  expect(lastDaysOfMay.map(({ apr }) => apr)).toEqual(Array(10).fill('0.07'));
});

test('pays daily profit on the balance, at a rate that rises with VIP payments', async () => {
  const setup = await openCards();
  const { exchange, ask, passHours } = setup;
  const card = addDemoCard(setup, 'VIP');
  const { ledger } = exchange;
  ledger.move(houseAccount, cardAccountOf(card), cardCoin, money('3650'), 'deposit');
  // The sandbox starts at noon on 1 June, and pays profit at the end of each day (UTC).
  passHours(day);
  // 3,650 at 6% a year, for one day.
  expect(await ask(`card/profit?card_id=${card.id}`)).toMatchObject({
    total: '0.6',
    yesterday: '0.6',
    apr: '0.06',
    next_time: Date.UTC(2026, 5, 3),
  });
  ledger.move(cardAccountOf(card), heldAccountOf(card), cardCoin, money('600'), 'card_hold');
  ledger.move(heldAccountOf(card), houseAccount, cardCoin, money('600'), 'card_payment');
  const { task_list } = await ask('user_task/list?task_template=VIP_APR_TASK');
  // Targets of 100, 500 and 2,000 for this month's payments. `current` stops at the target.
  expect(task_list).toMatchObject([
    { state: 'FINISHED', current: '100' },
    { state: 'FINISHED', apr: '0.08' },
    { state: 'PROCESS', current: '600' },
  ]);
  passHours(day);
  const { records } = await ask(`card/profit_history?card_id=${card.id}`);
  expect(records).toMatchObject([
    { date: '2026-06-02', apr: '0.08' },
    { date: '2026-06-01', apr: '0.06', profit: '0.6' },
  ]);
  expect(ledger.check()).toEqual([]);
});

test('a refund takes back its share of the rebate', async () => {
  const setup = await openCards();
  const { exchange, ask, passHours } = setup;
  const { ledger, shops } = exchange;
  const card = addDemoCard(setup, 'MASTER');
  ledger.move(houseAccount, cardAccountOf(card), cardCoin, money('300'), 'deposit');
  const payment = shops.buy(card, { merchant: 'Harbour Books', amount: money('200'), currency: 'USD' });
  // Payments settle after an hour.
  passHours(2);
  shops.refund(payment, money('50'));
  // 1% of the 150 that were not refunded.
  expect(formatMoney(payment.rebate ?? 0n)).toBe('1.5');
  shops.refund(payment);
  // "OUT" pays a rebate, and "IN" takes it back.
  expect((await ask(`master_card/rebates?txn_id=${payment.id}`)).records).toMatchObject([
    { side: 'IN', rebate: '1.5' },
    { side: 'IN', rebate: '0.5' },
    { side: 'OUT', rebate: '2' },
  ]);
  expect(ledger.check()).toEqual([]);
});
