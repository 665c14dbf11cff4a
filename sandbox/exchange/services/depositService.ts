import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { oncePerWorld } from '../../user/oncePerWorld';
import { depositTerms, flexibleDeposit } from '../kinds/lending/deposit';
import { readMoney, textOf } from '../money';
import { type Asked, authenticatedRoute, once } from './authenticatedRoute';

type Operation = 'invest' | 'redeem' | 'collect';
interface Deposit {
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
const depositsIn = oncePerWorld(() => new Map<string, Deposit[]>());
const depositsOf = ({ world, userId }: Asked) => depositsIn(world).get(userId) ?? [];

const runningOf = ({ exchange, userId }: Asked) =>
  exchange.holdings.of(userId).filter(({ kind, status }) => kind === flexibleDeposit && status === 'open');

const operate = (operation: Operation) => (asked: Asked) =>
  once(asked, { operation }, () => {
    const { world, exchange, userId, body } = asked;
    const { holdings, events, createId } = exchange;
    const coin = String(body.coin);
    const running = runningOf(asked).find(({ request }) => request.coin === coin);
    let told: object = {};
    if (running) told = holdings.act(userId, running.id, operation, body);
    else if (operation === 'invest') holdings.create(userId, flexibleDeposit.type, body);
    else throw new Refusal(-1, `no ${coin} is deposited`);

    const time = events.now();
    const deposit: Deposit = {
      client_deposit_id: createId(),
      deposit_type: operation,
      coin,
      amount: 'amount' in told ? String(told.amount) : textOf(readMoney(body.amount) ?? 0n),
      create_time: time,
      confirm_time: time,
      status: 'SUCCESS',
      fee: '0',
    };
    depositsIn(world).set(userId, [...depositsOf(asked), deposit]);
    return { client_deposit_id: deposit.client_deposit_id };
  });

const find = (asked: Asked) => {
  const { client_deposit_id: id } = asked.query;
  const deposit = depositsOf(asked).find(({ client_deposit_id }) => client_deposit_id === id);
  if (!deposit) throw new Refusal(-1, 'unknown deposit');
  return deposit;
};

/** Keeps the entries of the coins that a query names. */
const ofCoins = <Entry extends { coin: string }>(entries: Entry[], { coin }: Asked['query']) => {
  const coins = coin?.split(',');
  return coins ? entries.filter((entry) => coins.includes(entry.coin)) : entries;
};

const terms = (asked: Asked) => {
  const invested = new Map(runningOf(asked).map(({ request, bot }) => [request.coin, bot.record()]));
  const coins = [...depositTerms].map(([coin, { rate, least, most }]) => {
    const record = invested.get(coin);
    const amount = readMoney(record && 'amount' in record ? record.amount : 0) ?? 0n;
    return {
      coin,
      can_invest: true,
      can_redeem: true,
      daily_interest: textOf(rate),
      min_invest: textOf(least),
      min_redeem: '0',
      invest_quota: textOf(most),
      left_invest_quota: textOf(most - amount),
      redeem_quota: textOf(most),
      left_redeem_quota: textOf(amount),
    };
  });
  return { coins: ofCoins(coins, asked.query) };
};

/** What deposits have been paid, the newest first. */
const interestsOf = ({ exchange: { ledger }, userId }: Asked) =>
  ledger.journal
    .filter(({ why, to }) => why === 'interest' && to.startsWith(`${userId}/holding/`))
    .map(({ coin, amount, time }) => ({ coin, amount, create_time: time }))
    .toReversed();

/** Coins that earn a daily interest. */
export const depositService: Service = {
  hosts: ['FM_HOST'],
  register: (app, world) => {
    const get = (path: string, answer: (asked: Asked) => unknown) =>
      app.get(`/deposit/${path}/`, authenticatedRoute(world, answer));
    get('coins', terms);
    for (const operation of ['invest', 'redeem', 'collect'] as const)
      app.post(`/deposit/${operation}/`, authenticatedRoute(world, operate(operation)));
    get('invest', find);
    get('redeem', find);
    get('records', (asked) => ({ records: ofCoins(depositsOf(asked).toReversed(), asked.query) }));
    get('positions', (asked) => ({
      positions: runningOf(asked).map(({ createTime, bot }) => ({
        ...bot.record(),
        create_time: createTime,
      })),
    }));
    get('interests', (asked) => ({
      interests: ofCoins(interestsOf(asked), asked.query).map((paid) => ({
        ...paid,
        amount: textOf(paid.amount),
      })),
    }));
    get('accrue', (asked) => {
      const sums = new Map<string, bigint>();
      for (const { coin, amount } of interestsOf(asked)) sums.set(coin, (sums.get(coin) ?? 0n) + amount);
      return { accrues: [...sums].map(([coin, amount]) => ({ coin, amount: textOf(amount) })) };
    });
  },
};
