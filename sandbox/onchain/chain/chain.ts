import { createHash } from 'node:crypto';
import { Refusal } from '../../account/Refusal';
import type { Core } from '../../exchange/core';
import type { Stop } from '../../exchange/events';
import { house, type LedgerAccount } from '../../exchange/ledger';
import { type Money, positive, textOf } from '../../exchange/money';
import type { Flow } from '../money/flows';
import { type ChainToken, eth, priceOfToken } from '../tokens';
import { canReplace, feeOf, type Fees, type Gas, minedAt } from './blocks';
import { cargoOf, type ChainTransaction, hashOf, isWaiting, transactionToWire } from './transactions';

/** What an empty transfer takes: a cancelled transaction is replaced by one. */
const emptyGas = 21_000n;
/** How long the service signs and sends. */
const signingTime = 1500;

interface Sent extends ChainTransaction {
  gas: Gas;
  /** Does the deed with what was set aside for it. False where the chain takes it back. */
  act: (aside: LedgerAccount) => boolean;
  stop?: Stop;
}
type Order = Pick<Sent, 'userId' | 'clientId' | 'deed' | 'gas' | 'act'>;

export interface Delivery {
  from: { ledgerAccount: LedgerAccount; address: string };
  to: string;
  token: ChainToken;
  amount: Money;
  hash: string;
  why: string;
  of: string;
}

/** Where the ledger keeps what a wallet can spend, and what one of its waiting transactions takes along. */
export const purseOf = (wallet: string): LedgerAccount => `chain/${wallet}`;
export const asideOf = ({ wallet, id }: ChainTransaction): LedgerAccount => `${purseOf(wallet)}/${id}`;

/** Wallets and their transactions. Blocks come by the clock alone: there is an event for a transaction, and none for a block. */
export const createChain = ({ events, ledger, stream, market }: Core) => {
  const owners = new Map<string, string>();
  const flows = new Map<string, Flow[]>();
  const transactions: ChainTransaction[] = [];
  const sent = new Map<string, Sent>();
  let isNextFailing = false;
  let lastId = 9_000_000;
  const createId = () => String((lastId += 1));

  /** Every user has a wallet, from the first time that anybody asks. */
  const walletOf = (userId: string): string => {
    const address = `0x${createHash('sha1').update(`wallet ${userId}`).digest('hex')}`;
    owners.set(address, userId);
    return address;
  };
  const balanceOf = (userId: string, { coin }: ChainToken): Money =>
    ledger.balance(purseOf(walletOf(userId)), coin);
  const flowsOf = (userId: string): Flow[] => {
    const wallet = walletOf(userId);
    const known = flows.get(wallet) ?? [];
    flows.set(wallet, known);
    return known;
  };

  const tellBalance = (userId: string, token: ChainToken) =>
    stream.push(userId, 'trelm_balance', token.address, () => ({
      token_address: token.address,
      balance: textOf(balanceOf(userId, token)),
    }));
  const tell = (transaction: ChainTransaction) =>
    stream.push(transaction.userId, 'trelm_transaction', transaction.id, () =>
      transactionToWire(transaction),
    );
  const note = (userId: string, token: ChainToken, amount: Money, why: Flow['why']) => {
    if (amount !== 0n) flowsOf(userId).push({ time: events.now(), token, amount, why });
    tellBalance(userId, token);
  };

  /** Brings coins to an address. Where it is a user's wallet, its history tells them. */
  const deliver = ({ from, to, token, amount, hash, why, of }: Delivery) => {
    const wallet = to.toLowerCase();
    const userId = owners.get(wallet);
    ledger.move(from.ledgerAccount, userId ? purseOf(wallet) : house, token.coin, amount, why, of);
    if (!userId) return;
    note(userId, token, amount, 'moved');
    const transaction: ChainTransaction = {
      id: createId(),
      userId,
      wallet,
      deed: { type: 'transfer_in', token, amount, from: from.address },
      status: 'success',
      hash,
      time: events.now(),
    };
    transactions.push(transaction);
    tell(transaction);
  };

  /** Each replacement is a transaction of its own to the chain. */
  const hear = (transaction: Sent) => {
    const { id, status, gas } = transaction;
    transaction.hash = hashOf(`${id} ${status} ${feeOf(gas)}`);
    tell(transaction);
  };
  const settle = (transaction: Sent) => {
    const { userId, gas, id, act, status } = transaction;
    const [aside, cargo] = [asideOf(transaction), cargoOf(transaction.deed)];
    ledger.move(aside, house, eth.coin, feeOf(gas), 'network_fee', id);
    note(userId, eth, -feeOf(gas), 'fee');
    if (status === 'cancelling') transaction.status = 'cancelled';
    else {
      const isDone = !isNextFailing && act(aside);
      isNextFailing = false;
      transaction.status = isDone ? 'success' : 'failed';
      if (isDone) {
        const { deed: done } = transaction;
        note(userId, cargo.token, -cargo.amount, done.type === 'swap' ? 'swapped' : 'moved');
        if (done.type === 'swap') note(userId, done.bought, done.result ?? 0n, 'swapped');
      }
    }
    ledger.empty(aside, purseOf(transaction.wallet), 'given_back', id);
    tellBalance(userId, cargo.token);
    sent.delete(id);
    tell(transaction);
  };

  /** Sets aside what a transaction needs with these fees, so that nothing is spent twice. An empty one needs its fee only. */
  const setAside = (transaction: ChainTransaction, gas: Gas, isEmpty = false) => {
    const [ledgerAccount, aside] = [purseOf(transaction.wallet), asideOf(transaction)];
    const { token, amount } = cargoOf(transaction.deed);
    const needs = new Map([[eth, feeOf(gas)]]);
    if (!isEmpty) needs.set(token, (needs.get(token) ?? 0n) + amount);
    const missing = [...needs].map(([{ coin }, need]) => {
      const more = positive(need - ledger.balance(aside, coin));
      if (ledger.balance(ledgerAccount, coin) < more) throw new Refusal(40010400, `not enough ${coin}`);
      return [coin, more] as const;
    });
    for (const [coin, more] of missing)
      ledger.move(ledgerAccount, aside, coin, more, 'set_aside', transaction.id);
    for (const needed of needs.keys()) tellBalance(transaction.userId, needed);
  };

  const schedule = (transaction: Sent) => {
    transaction.stop?.();
    const due = minedAt(events.now() + signingTime, transaction.gas);
    transaction.stop = due === undefined ? undefined : events.at(due, () => settle(transaction));
  };

  const submit = (order: Order): ChainTransaction => {
    const transaction: Sent = {
      ...order,
      id: createId(),
      wallet: walletOf(order.userId),
      status: 'pending',
      time: events.now(),
      ethPrice: priceOfToken(market, eth, events.now()),
    };
    setAside(transaction, order.gas);
    transactions.push(transaction);
    sent.set(transaction.id, transaction);
    schedule(transaction);
    events.at(events.now() + signingTime, () => hear(transaction));
    tell(transaction);
    return transaction;
  };

  /** One of the user's own, as long as it waits. */
  const waitingOf = (userId: string, id: unknown): Sent => {
    const known = transactions.find((one) => one.id === id && one.userId === userId);
    const transaction = sent.get(String(id));
    if (!known?.gas) throw new Refusal(40011100, 'no such transaction');
    if (known.status === 'cancelled') throw new Refusal(40011000, 'cancelled already');
    if (!transaction) throw new Refusal(40010800, 'mined already');
    return transaction;
  };

  /** Lets another one take its place: the same with higher fees, or an empty one, which cancels it. */
  const replace = (userId: string, id: unknown, fees: Fees, isCancel: boolean): Gas => {
    const transaction = waitingOf(userId, id);
    if (!transaction.hash) throw new Refusal(40010700, 'still being made');
    if (isCancel && transaction.status === 'cancelling')
      throw new Refusal(40011000, 'being cancelled already');
    if (!canReplace(transaction.gas, fees)) throw new Refusal(40011100, 'both fees must rise by a tenth');
    const gas = { ...fees, limit: isCancel ? emptyGas : transaction.gas.limit };
    setAside(transaction, gas, isCancel || transaction.status === 'cancelling');
    if (isCancel) transaction.status = 'cancelling';
    transaction.gas = gas;
    schedule(transaction);
    hear(transaction);
    return gas;
  };

  return {
    walletOf,
    balanceOf,
    flowsOf,
    deliver,
    submit,
    replace,
    /** The newest first. */
    historyOf: (userId: string) => transactions.filter((one) => one.userId === userId).toReversed(),
    isWaiting,
    failNext: () => {
      isNextFailing = true;
    },
  };
};
export type Chain = ReturnType<typeof createChain>;
