import { createHash } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { ExchangeCore } from '../../exchange/core';
import type { Stop } from '../../exchange/events';
import { houseAccount, type LedgerAccount } from '../../exchange/ledger';
import { formatMoney, type Money, zeroIfNegative } from '../../exchange/money';
import type { Flow } from '../money/flows';
import { type ChainToken, eth, priceOfToken } from '../tokens';
import { canReplace, feeOf, type Fees, type Gas, minedAt } from './blocks';
import { cargoOf, type ChainTransaction, hashOf, isWaiting, transactionToWire } from './transactions';

/** Gas of an empty transfer, which replaces a canceled transaction. */
const emptyGas = 21_000n;
/** Milliseconds until a transaction is signed and sent. */
const signingTime = 1500;

interface Sent extends ChainTransaction {
  gas: Gas;
  /** Executes the transaction with the reserved coins. Returns false if it fails. */
  act: (reservedAccount: LedgerAccount) => boolean;
  stop?: Stop;
}
type Order = Pick<Sent, 'userId' | 'clientId' | 'chainAction' | 'gas' | 'act'>;

export interface Delivery {
  from: { ledgerAccount: LedgerAccount; address: string };
  to: string;
  token: ChainToken;
  amount: Money;
  hash: string;
  why: string;
  of: string;
}

/** Ledger accounts of a wallet, and of the coins that a pending transaction reserves. */
export const walletAccountOf = (wallet: string): LedgerAccount => `chain/${wallet}`;
export const reservedAccountOf = ({ wallet, id }: ChainTransaction): LedgerAccount =>
  `${walletAccountOf(wallet)}/${id}`;

/** Wallets and their transactions. Blocks only depend on time, so there are events for transactions but not for blocks. */
export const createChain = ({ events, ledger, stream, market }: ExchangeCore) => {
  const owners = new Map<string, string>();
  const flows = new Map<string, Flow[]>();
  const transactions: ChainTransaction[] = [];
  const pendingTransactions = new Map<string, Sent>();
  let isNextFailing = false;
  let lastId = 9_000_000;
  const createId = () => String((lastId += 1));

  /** Each user has a wallet, which is registered at first use. */
  const walletOf = (userId: string): string => {
    const address = `0x${createHash('sha1').update(`wallet ${userId}`).digest('hex')}`;
    owners.set(address, userId);
    return address;
  };
  const balanceOf = (userId: string, { coin }: ChainToken): Money =>
    ledger.balance(walletAccountOf(walletOf(userId)), coin);
  const flowsOf = (userId: string): Flow[] => {
    const wallet = walletOf(userId);
    const known = flows.get(wallet) ?? [];
    flows.set(wallet, known);
    return known;
  };

  const tellBalance = (userId: string, token: ChainToken) =>
    stream.push(userId, 'trelm_balance', token.address, () => ({
      token_address: token.address,
      balance: formatMoney(balanceOf(userId, token)),
    }));
  const pushTransaction = (transaction: ChainTransaction) =>
    stream.push(transaction.userId, 'trelm_transaction', transaction.id, () =>
      transactionToWire(transaction),
    );
  const note = (userId: string, token: ChainToken, amount: Money, why: Flow['why']) => {
    if (amount !== 0n) flowsOf(userId).push({ time: events.now(), token, amount, why });
    tellBalance(userId, token);
  };

  /** Delivers coins to an address. If it belongs to a user, the transfer is added to the wallet's history. */
  const deliver = ({ from, to, token, amount, hash, why, of }: Delivery) => {
    const wallet = to.toLowerCase();
    const userId = owners.get(wallet);
    ledger.move(
      from.ledgerAccount,
      userId ? walletAccountOf(wallet) : houseAccount,
      token.coin,
      amount,
      why,
      of,
    );
    if (!userId) return;
    note(userId, token, amount, 'moved');
    const transaction: ChainTransaction = {
      id: createId(),
      userId,
      wallet,
      chainAction: { type: 'transfer_in', token, amount, from: from.address },
      status: 'success',
      hash,
      time: events.now(),
    };
    transactions.push(transaction);
    pushTransaction(transaction);
  };

  /** Assigns a hash. Replacing a transaction results in a new one. */
  const assignHash = (transaction: Sent) => {
    const { id, status, gas } = transaction;
    transaction.hash = hashOf(`${id} ${status} ${feeOf(gas)}`);
    pushTransaction(transaction);
  };
  const execute = (transaction: Sent) => {
    const { userId, gas, id, act, status } = transaction;
    const [reservedAccount, cargo] = [reservedAccountOf(transaction), cargoOf(transaction.chainAction)];
    ledger.move(reservedAccount, houseAccount, eth.coin, feeOf(gas), 'network_fee', id);
    note(userId, eth, -feeOf(gas), 'fee');
    if (status === 'cancelling') transaction.status = 'cancelled';
    else {
      const isDone = !isNextFailing && act(reservedAccount);
      isNextFailing = false;
      transaction.status = isDone ? 'success' : 'failed';
      if (isDone) {
        const { chainAction: done } = transaction;
        note(userId, cargo.token, -cargo.amount, done.type === 'swap' ? 'swapped' : 'moved');
        if (done.type === 'swap') note(userId, done.bought, done.result ?? 0n, 'swapped');
      }
    }
    ledger.empty(reservedAccount, walletAccountOf(transaction.wallet), 'given_back', id);
    tellBalance(userId, cargo.token);
    pendingTransactions.delete(id);
    pushTransaction(transaction);
  };

  /** Reserves the coins and the fee of a transaction. For an empty one, only the fee is needed. */
  const reserve = (transaction: ChainTransaction, gas: Gas, isEmpty = false) => {
    const [ledgerAccount, reservedAccount] = [
      walletAccountOf(transaction.wallet),
      reservedAccountOf(transaction),
    ];
    const { token, amount } = cargoOf(transaction.chainAction);
    const needs = new Map([[eth, feeOf(gas)]]);
    if (!isEmpty) needs.set(token, (needs.get(token) ?? 0n) + amount);
    const missing = [...needs].map(([{ coin }, need]) => {
      const more = zeroIfNegative(need - ledger.balance(reservedAccount, coin));
      if (ledger.balance(ledgerAccount, coin) < more)
        throw new RejectedRequestError(40010400, `not enough ${coin}`);
      return [coin, more] as const;
    });
    for (const [coin, more] of missing)
      ledger.move(ledgerAccount, reservedAccount, coin, more, 'set_aside', transaction.id);
    for (const needed of needs.keys()) tellBalance(transaction.userId, needed);
  };

  const schedule = (transaction: Sent) => {
    transaction.stop?.();
    const due = minedAt(events.now() + signingTime, transaction.gas);
    transaction.stop = due === undefined ? undefined : events.at(due, () => execute(transaction));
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
    reserve(transaction, order.gas);
    transactions.push(transaction);
    pendingTransactions.set(transaction.id, transaction);
    schedule(transaction);
    events.at(events.now() + signingTime, () => assignHash(transaction));
    pushTransaction(transaction);
    return transaction;
  };

  /** Finds a pending transaction of the user. */
  const requirePending = (userId: string, id: unknown): Sent => {
    const known = transactions.find((one) => one.id === id && one.userId === userId);
    const transaction = pendingTransactions.get(String(id));
    if (!known?.gas) throw new RejectedRequestError(40011100, 'no such transaction');
    if (known.status === 'cancelled') throw new RejectedRequestError(40011000, 'cancelled already');
    if (!transaction) throw new RejectedRequestError(40010800, 'mined already');
    return transaction;
  };

  /** Replaces a pending transaction by the same one with higher fees, or by an empty one to cancel it. */
  const replace = (userId: string, id: unknown, fees: Fees, isCancel: boolean): Gas => {
    const transaction = requirePending(userId, id);
    if (!transaction.hash) throw new RejectedRequestError(40010700, 'still being made');
    if (isCancel && transaction.status === 'cancelling')
      throw new RejectedRequestError(40011000, 'being cancelled already');
    if (!canReplace(transaction.gas, fees))
      throw new RejectedRequestError(40011100, 'both fees must rise by a tenth');
    const gas = { ...fees, limit: isCancel ? emptyGas : transaction.gas.limit };
    reserve(transaction, gas, isCancel || transaction.status === 'cancelling');
    if (isCancel) transaction.status = 'cancelling';
    transaction.gas = gas;
    schedule(transaction);
    assignHash(transaction);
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
