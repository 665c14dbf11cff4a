// Simulates the service for flexible deposits.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { Service } from '../../core/service';
import { depositTerms, flexibleDeposit } from '../kinds/lending/deposit';
import { formatMoney, parseMoney } from '../money';
import { authenticatedRoute, idempotent, type RequestContext } from './authenticatedRoute';

type Operation = 'invest' | 'redeem' | 'collect';
/** An executed operation, in the format of responses. Despite its field names, it can also be a redemption. */
interface ExecutedOperation {
  client_deposit_id: string;
  deposit_type: Operation;
  coin: string;
  amount: string;
  create_time: number;
  confirm_time: number;
  status: 'SUCCESS';
  fee: '0';
}
/** By user, the oldest first. */
const operationsIn = oncePerWorld(() => new Map<string, ExecutedOperation[]>());
const operationsOf = ({ world, userId }: RequestContext) => operationsIn(world).get(userId) ?? [];

const runningDepositsOf = ({ exchange, userId }: RequestContext) =>
  exchange.holdings.of(userId).filter(({ kind, status }) => kind === flexibleDeposit && status === 'open');

/** Executes each request id only once. The request's body doesn't contain the operation, so that is compared separately. */
const operate = (operation: Operation) => (context: RequestContext) =>
  idempotent(context, { operation }, () => {
    const { world, exchange, userId, body } = context;
    const { holdings, events, createId } = exchange;
    const coin = String(body.coin);
    // A user has one running deposit per coin. Further investments are added to it.
    const runningDeposit = runningDepositsOf(context).find(({ request }) => request.coin === coin);
    let result: object = {};
    if (runningDeposit) result = holdings.act(userId, runningDeposit.id, operation, body);
    else if (operation === 'invest') holdings.create(userId, flexibleDeposit.type, body);
    else throw new RejectedRequestError(-1, `no ${coin} is deposited`);

    const time = events.now();
    const executedOperation: ExecutedOperation = {
      client_deposit_id: createId(),
      deposit_type: operation,
      coin,
      // Requests to collect interest have no amount, only their results do.
      amount: 'amount' in result ? String(result.amount) : formatMoney(parseMoney(body.amount) ?? 0n),
      create_time: time,
      confirm_time: time,
      status: 'SUCCESS',
      fee: '0',
    };
    operationsIn(world).set(userId, [...operationsOf(context), executedOperation]);
    return { client_deposit_id: executedOperation.client_deposit_id };
  });

/** Finds an investment or redemption by the id that its request returned. */
const find = (context: RequestContext) => {
  const { client_deposit_id: id } = context.query;
  const executedOperation = operationsOf(context).find(({ client_deposit_id }) => client_deposit_id === id);
  if (!executedOperation) throw new RejectedRequestError(-1, 'unknown deposit');
  return executedOperation;
};

/** Filters entries by the query's list of coins, if there is one. */
const filterByCoins = <Entry extends { coin: string }>(
  entries: Entry[],
  { coin }: RequestContext['query'],
) => {
  const coins = coin?.split(',');
  return coins ? entries.filter((entry) => coins.includes(entry.coin)) : entries;
};

const terms = (context: RequestContext) => {
  const recordsByCoin = new Map(
    runningDepositsOf(context).map(({ request, bot }) => [request.coin, bot.record()]),
  );
  const coins = [...depositTerms].map(([coin, { rate, minInvestment, most }]) => {
    const record = recordsByCoin.get(coin);
    const amount = parseMoney(record && 'amount' in record ? record.amount : 0) ?? 0n;
    return {
      coin,
      can_invest: true,
      can_redeem: true,
      daily_interest: formatMoney(rate),
      min_invest: formatMoney(minInvestment),
      min_redeem: '0',
      invest_quota: formatMoney(most),
      left_invest_quota: formatMoney(most - amount),
      redeem_quota: formatMoney(most),
      left_redeem_quota: formatMoney(amount),
    };
  });
  return { coins: filterByCoins(coins, context.query) };
};

/** Interest payments, the newest first. */
const interestsOf = ({ exchange: { ledger }, userId }: RequestContext) =>
  ledger.journal
    .filter(({ why, to }) => why === 'interest' && to.startsWith(`${userId}/holding/`))
    .map(({ coin, amount, time }) => ({ coin, amount, create_time: time }))
    .toReversed();

/** Flexible deposits with daily interest. */
export const depositService: Service = {
  hosts: ['FM_HOST'],
  register: (app, world) => {
    const get = (path: string, handler: (context: RequestContext) => unknown) =>
      app.get(`/deposit/${path}/`, authenticatedRoute(world, handler));
    get('coins', terms);
    for (const operation of ['invest', 'redeem', 'collect'] as const)
      app.post(`/deposit/${operation}/`, authenticatedRoute(world, operate(operation)));
    get('invest', find);
    get('redeem', find);
    get('records', (context) => ({
      records: filterByCoins(operationsOf(context).toReversed(), context.query),
    }));
    get('positions', (context) => ({
      positions: runningDepositsOf(context).map(({ createTime, bot }) => ({
        ...bot.record(),
        create_time: createTime,
      })),
    }));
    get('interests', (context) => ({
      interests: filterByCoins(interestsOf(context), context.query).map((payment) => ({
        ...payment,
        amount: formatMoney(payment.amount),
      })),
    }));
    // Total interest by coin.
    get('accrue', (context) => {
      const totals = new Map<string, bigint>();
      for (const { coin, amount } of interestsOf(context))
        totals.set(coin, (totals.get(coin) ?? 0n) + amount);
      return { accrues: [...totals].map(([coin, amount]) => ({ coin, amount: formatMoney(amount) })) };
    });
  },
};
