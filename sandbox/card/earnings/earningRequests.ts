// Simulates the card issuers' endpoints for profits and rebates.

import { utcDateText } from '../../core/clock';
import { day } from '../../core/spans';
import { absolute, formatMoney, sumOf } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { cardCoin, type Issuer } from '../cards/cards';
import { recordPage } from '../recordPage';
import { nextPayment, profitsOf } from './dailyProfit';
import { rebatesOf } from './rebates';
import { rateOf, vipTasksOf } from './vipTasks';

/** Profit on the balance of a card. `apr` is a fraction, here and below. */
export const answerProfit = ({ world, exchange, userId, query }: RequestContext, issuer: Issuer) => {
  const card = exchange.cards.find(userId, query.card_id, issuer);
  const profits = profitsOf(world, card);
  const nextTime = nextPayment(exchange);
  // The `id` of a profit is its date. `nextTime` is the end of today, so yesterday began two days before it.
  const yesterday = profits.filter(({ id }) => id === utcDateText(nextTime - 2 * day));
  return {
    coin: cardCoin,
    total: formatMoney(sumOf(profits, ({ profit }) => profit)),
    yesterday: formatMoney(sumOf(yesterday, ({ profit }) => profit)),
    apr: formatMoney(rateOf(exchange, card)),
    next_time: nextTime,
  };
};

export const readProfitHistory = ({ world, exchange, userId, query }: RequestContext, issuer: Issuer) =>
  recordPage(
    profitsOf(world, exchange.cards.find(userId, query.card_id, issuer)).toReversed(),
    query,
    ({ id, profit, balance, rate }) => ({
      date: id,
      coin: cardCoin,
      profit: formatMoney(profit),
      balance: formatMoney(balance),
      apr: formatMoney(rate),
    }),
  );

export const listRebates = ({ world, userId, query }: RequestContext) =>
  recordPage(
    rebatesOf(world, userId).filter(({ payment }) => !query.txn_id || payment.id === query.txn_id),
    query,
    ({ id, payment, amount, time }) => ({
      id,
      txn_id: payment.id,
      // From the issuer's point of view: "OUT" is paid to the user, "IN" is taken back after a refund.
      side: amount > 0n ? 'OUT' : 'IN',
      rebate: formatMoney(absolute(amount)),
      coin: cardCoin,
      merchant_name: payment.merchant,
      create_at: time,
    }),
  );

export const listVipTasks = ({ exchange, userId }: RequestContext) => ({
  task_list: vipTasksOf(
    exchange,
    exchange.cards.ownedBy(userId).find(({ type }) => type === 'VIP'),
  ),
});
