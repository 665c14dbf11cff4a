// Simulates the wallets of a chain.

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

interface PendingTransaction extends ChainTransaction {
  gas: Gas;
  /** Moves the reserved coins to the recipient. Returns false if the transaction fails. */
  act: (reservedAccount: LedgerAccount) => boolean;
  /** Cancels the scheduled execution. */
  stop?: Stop;
}
type TransactionRequest = Pick<PendingTransaction, 'userId' | 'clientId' | 'chainAction' | 'gas' | 'act'>;

export interface Delivery {
  from: { ledgerAccount: LedgerAccount; address: string };
  to: string;
  token: ChainToken;
  amount: Money;
  hash: string;
  /** Type of the ledger entry, and the id to which it belongs. */
  why: string;
  of: string;
}

/** Ledger accounts of a wallet, and of the coins that a pending transaction reserves. */
export const walletAccountOf = (wallet: string): LedgerAccount => `chain/${wallet}`;
export const reservedAccountOf = ({ wallet, id }: ChainTransaction): LedgerAccount =>
  `${walletAccountOf(wallet)}/${id}`;

/** Wallets and their transactions. Blocks only depend on time, so there are events for transactions but not for blocks. */
export const createChain = ({ events, ledger, stream, market }: ExchangeCore) => {
  /** User ids by wallet address. */
  const owners = new Map<string, string>();
  /** Balance changes by wallet address. */
  const flows = new Map<string, Flow[]>();
  const transactions: ChainTransaction[] = [];
  const pendingTransactions = new Map<string, PendingTransaction>();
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
    const walletFlows = flows.get(wallet) ?? [];
    flows.set(wallet, walletFlows);
    return walletFlows;
  };

  const pushBalance = (userId: string, token: ChainToken) =>
    stream.push(userId, 'trelm_balance', token.address, () => ({
      token_address: token.address,
      balance: formatMoney(balanceOf(userId, token)),
    }));
  const pushTransaction = (transaction: ChainTransaction) =>
    stream.push(transaction.userId, 'trelm_transaction', transaction.id, () =>
      transactionToWire(transaction),
    );
  const recordFlow = (
    userId: string,
    token: ChainToken,
    amount: Money,
    why: Flow['why'],
    paid?: Flow['paid'],
  ) => {
    if (amount !== 0n) flowsOf(userId).push({ time: events.now(), token, amount, why, paid });
    pushBalance(userId, token);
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
    recordFlow(userId, token, amount, 'moved');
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

  /** Assigns a hash. A replaced transaction keeps its id, but gets a new hash. */
  const assignHash = (transaction: PendingTransaction) => {
    const { id, status, gas } = transaction;
    transaction.hash = hashOf(`${id} ${status} ${feeOf(gas)}`);
    pushTransaction(transaction);
  };
  const execute = (transaction: PendingTransaction) => {
    const { userId, gas, id, act, status } = transaction;
    // The coins that the transaction transfers, besides its fee.
    const [reservedAccount, transferred] = [reservedAccountOf(transaction), cargoOf(transaction.chainAction)];
    ledger.move(reservedAccount, houseAccount, eth.coin, feeOf(gas), 'network_fee', id);
    recordFlow(userId, eth, -feeOf(gas), 'fee');
    if (status === 'cancelling') transaction.status = 'cancelled';
    else {
      const isSuccessful = !isNextFailing && act(reservedAccount);
      isNextFailing = false;
      transaction.status = isSuccessful ? 'success' : 'failed';
      if (isSuccessful) {
        // Read after `act`, which adds the received amount (`result`) to the action of a swap.
        const { chainAction: executedAction } = transaction;
        recordFlow(
          userId,
          transferred.token,
          -transferred.amount,
          executedAction.type === 'swap' ? 'swapped' : 'moved',
        );
        if (executedAction.type === 'swap')
          recordFlow(userId, executedAction.bought, executedAction.result ?? 0n, 'swapped', transferred);
      }
    }
    ledger.empty(reservedAccount, walletAccountOf(transaction.wallet), 'given_back', id);
    pushBalance(userId, transferred.token);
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
    const requiredAmounts = new Map([[eth, feeOf(gas)]]);
    if (!isEmpty) requiredAmounts.set(token, (requiredAmounts.get(token) ?? 0n) + amount);
    const missingAmounts = [...requiredAmounts].map(([{ coin }, requiredAmount]) => {
      const missingAmount = zeroIfNegative(requiredAmount - ledger.balance(reservedAccount, coin));
      if (ledger.balance(ledgerAccount, coin) < missingAmount)
        throw new RejectedRequestError(40010400, `not enough ${coin}`);
      return [coin, missingAmount] as const;
    });
    for (const [coin, missingAmount] of missingAmounts)
      ledger.move(ledgerAccount, reservedAccount, coin, missingAmount, 'set_aside', transaction.id);
    for (const changedToken of requiredAmounts.keys()) pushBalance(transaction.userId, changedToken);
  };

  const schedule = (transaction: PendingTransaction) => {
    transaction.stop?.();
    const minedTime = minedAt(events.now() + signingTime, transaction.gas);
    // With fees that are too low, the transaction stays pending until it is replaced.
    transaction.stop = minedTime === undefined ? undefined : events.at(minedTime, () => execute(transaction));
  };

  const submit = (request: TransactionRequest): ChainTransaction => {
    const transaction: PendingTransaction = {
      ...request,
      id: createId(),
      wallet: walletOf(request.userId),
      status: 'pending',
      time: events.now(),
      ethPrice: priceOfToken(market, eth, events.now()),
    };
    reserve(transaction, request.gas);
    transactions.push(transaction);
    pendingTransactions.set(transaction.id, transaction);
    schedule(transaction);
    events.at(events.now() + signingTime, () => assignHash(transaction));
    pushTransaction(transaction);
    return transaction;
  };

  /** Finds a pending transaction of the user. */
  const requirePending = (userId: string, id: unknown): PendingTransaction => {
    const knownTransaction = transactions.find(
      (transaction) => transaction.id === id && transaction.userId === userId,
    );
    const transaction = pendingTransactions.get(String(id));
    // Received transfers have no gas, and can't be replaced.
    if (!knownTransaction?.gas) throw new RejectedRequestError(40011100, 'no such transaction');
    if (knownTransaction.status === 'cancelled')
      throw new RejectedRequestError(40011000, 'cancelled already');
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
    historyOf: (userId: string) =>
      transactions.filter((transaction) => transaction.userId === userId).toReversed(),
    isWaiting,
    /** Makes the next transaction fail when it is mined. */
    failNext: () => {
      isNextFailing = true;
    },
  };
};
export type Chain = ReturnType<typeof createChain>;
