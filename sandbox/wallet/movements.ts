// Simulates deposits and withdrawals.

import { createHash } from 'node:crypto';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { day } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { formatMoney, type Money, money, sumOf } from '../exchange/money';
import type { Chain } from '../onchain/chain/chain';
import { tokenOfCoin } from '../onchain/tokens';
import type { ChainCoin } from './chainCoins';

/** Steps of withdrawals by their result. "TR" stands for the travel rule. */
const withdrawalPaths = {
  FINISHED: ['APPLIED', 'APPROVED', 'REMITTED', 'FINISHED'],
  // These two leave the coins frozen.
  SHORTAGE: ['APPLIED', 'SHORTAGE'],
  TR_PENDING: ['APPLIED', 'TR_PENDING'],
  // All others return the coins.
  REJECTED: ['APPLIED', 'REJECTED'],
  // Rejected by the wallet.
  RARUDA_REJECTED: ['APPLIED', 'RARUDA_REJECTED'],
  TR_EXCEPTION: ['APPLIED', 'TR_PENDING', 'TR_EXCEPTION'],
  FAILED: ['APPLIED', 'APPROVED', 'FAILED'],
} as const;
/**
 * Results of confirmed deposits. Only "CONFIRMED" credits them at once. "TR_IRREGULAR" holds a deposit back until the user has
 * entered their name, which the travel rule requires for large amounts: see `release`.
 */
const depositEnds = ['CONFIRMED', 'CHECKING', 'ABNORMAL', 'RISKY', 'RETURNED', 'TR_IRREGULAR'] as const;

export type WithdrawalOutcome = keyof typeof withdrawalPaths;
export type DepositOutcome = (typeof depositEnds)[number];
export const isWithdrawalOutcome = (outcome: unknown): outcome is WithdrawalOutcome =>
  Object.hasOwn(withdrawalPaths, String(outcome));
export const isDepositOutcome = (outcome: unknown): outcome is DepositOutcome =>
  depositEnds.some((candidate) => candidate === outcome);

type Status =
  | DepositOutcome
  | 'NOTIFIED'
  | 'RECEIVED'
  | 'CANCELED'
  | (typeof withdrawalPaths)[WithdrawalOutcome][number];
/** After these, the coins of a withdrawal go back to the user's spot account. */
const returnedStatuses: ReadonlySet<Status> = new Set([
  'REJECTED',
  'RARUDA_REJECTED',
  'TR_EXCEPTION',
  'FAILED',
]);
const cancellableStatuses: ReadonlySet<Status> = new Set(['APPLIED', 'SHORTAGE']);

/** A deposit or a withdrawal. */
export interface Movement {
  id: string;
  userId: string;
  type: 'deposit' | 'withdraw';
  /** A coin on one chain. Its `code` is "USDT_TRC20", its `coin` "USDT". */
  entry: ChainCoin;
  /** Total amount. For withdrawals, it includes the fee. */
  amount: Money;
  fee: Money;
  address: string;
  /** Memo of the address; empty on most chains. */
  tag: string;
  time: number;
  status: Status;
  confirmations: number;
  txid: string;
  /** Between two accounts of the exchange, without a transaction on the chain. */
  isInternal: boolean;
  reason?: string;
  note?: string;
  /** Id that the app created, to find the withdrawal after a lost response. */
  clientId?: string;
}
type DepositRequest = Pick<Movement, 'userId' | 'entry' | 'amount' | 'address' | 'tag'>;

export interface WithdrawalRequest extends DepositRequest, Pick<Movement, 'note' | 'clientId'> {
  /** User id of the receiver, if it is a user of the exchange. */
  receiver?: string;
  /** Sent to a user instead of an address, so there is no network fee. */
  isNamed?: boolean;
}

/** Milliseconds for each step, and for each block of any chain. */
const stepDuration = 10_000;

const toWire = (movement: Movement) => {
  const { id, type, entry, amount, fee, reason, note, clientId } = movement;
  return {
    id,
    type,
    currency: entry.code,
    coin: entry.coin,
    amount: formatMoney(amount),
    fee: { currency: entry.coin, cost: formatMoney(fee) },
    address: movement.address,
    tag: movement.tag,
    timestamp: movement.time,
    status: movement.status,
    confirmations: movement.confirmations,
    txid: movement.txid,
    internal: movement.isInternal,
    ...(reason && { reason }),
    ...(note && { note }),
    ...(clientId && { client_order_id: clientId }),
  };
};

/** Manages deposits and withdrawals. They advance with time, and all coins are moved in the ledger. */
export const createMovements = ({ events, ledger, stream, tellBalance }: ExchangeCore, chain: Chain) => {
  const movements = new Map<string, Movement>();
  let lastId = 7_000_000;

  const pushUpdate = (movement: Movement) =>
    stream.push(movement.userId, 'velkor_wallet', movement.id, () => toWire(movement));
  const addMovement = (
    request: DepositRequest,
    type: Movement['type'],
    details: Partial<Movement> = {},
  ): Movement => {
    const movement: Movement = {
      id: String((lastId += 1)),
      type,
      fee: 0n,
      time: events.now(),
      status: type === 'deposit' ? 'NOTIFIED' : 'APPLIED',
      confirmations: 0,
      txid: '',
      isInternal: false,
      ...request,
      ...details,
    };
    movements.set(movement.id, movement);
    return movement;
  };
  const assignTxid = (movement: Movement) => {
    movement.txid = createHash('sha256').update(`${movement.type} ${movement.id}`).digest('hex');
  };
  /** Waits for the blocks that the chain requires. */
  const confirm = (movement: Movement, onConfirmed: () => void) => {
    events.at(events.now() + stepDuration, () => {
      movement.confirmations += 1;
      if (movement.confirmations >= movement.entry.chain.confirmations) onConfirmed();
      else confirm(movement, onConfirmed);
      pushUpdate(movement);
    });
  };

  const credit = (movement: Movement, from: string) => {
    const { userId, entry, amount, id } = movement;
    ledger.move(from, `${userId}/spot`, entry.coin, amount, 'deposit', id);
    movement.status = 'CONFIRMED';
    pushUpdate(movement);
    tellBalance(userId);
  };
  /** A deposit to one of the user's addresses. */
  const deposit = (request: DepositRequest, outcome: DepositOutcome = 'CONFIRMED') => {
    const movement = addMovement(request, 'deposit');
    assignTxid(movement);
    pushUpdate(movement);
    confirm(movement, () => {
      movement.status = 'RECEIVED';
      events.at(events.now() + stepDuration, () => {
        if (outcome === 'CONFIRMED') return credit(movement, houseAccount);
        movement.status = outcome;
        return pushUpdate(movement);
      });
    });
    return movement;
  };

  const withdrawalAccountOf = ({ userId, id }: Movement) => `${userId}/withdrawal/${id}`;
  const returnCoins = (movement: Movement, status: Status) => {
    movement.status = status;
    ledger.empty(withdrawalAccountOf(movement), `${movement.userId}/spot`, 'withdrawal_return', movement.id);
    pushUpdate(movement);
    tellBalance(movement.userId);
  };
  /** Delivers the coins to on-chain wallets of users. For other addresses, they leave the ledger. */
  const sendOut = ({ id, entry, amount, fee, address, txid }: Movement, ledgerAccount: string) => {
    const token = entry.chain.name === 'ERC20' ? tokenOfCoin(entry.coin) : undefined;
    const [arrivingAmount, why] = [amount - fee, 'withdrawal'];
    if (!token) return ledger.move(ledgerAccount, houseAccount, entry.coin, arrivingAmount, why, id);
    // "all" creates the exchange's own address on the chain.
    const from = { ledgerAccount, address: entry.chain.addressFor('all') };
    chain.deliver({ from, to: address, token, amount: arrivingAmount, hash: `0x${txid}`, why, of: id });
  };
  const finish = (movement: Movement, receiver?: string) => {
    const { id, userId, entry, amount, fee } = movement;
    const ledgerAccount = withdrawalAccountOf(movement);
    movement.status = 'FINISHED';
    ledger.move(ledgerAccount, houseAccount, entry.coin, fee, 'withdrawal_fee', id);
    if (receiver) {
      const { address, tag } = movement;
      const request = { userId: receiver, entry, amount: amount - fee, address, tag };
      credit(addMovement(request, 'deposit', { isInternal: true }), ledgerAccount);
    } else sendOut(movement, ledgerAccount);
    pushUpdate(movement);
    tellBalance(userId);
  };

  /** Available amount without recent deposits: some coins can't be withdrawn for days after their deposit (`heldDays`). */
  const withdrawableOf = (userId: string, coin: string): Money => {
    const isHeld = (movement: Movement) =>
      movement.userId === userId &&
      movement.entry.coin === coin &&
      movement.type === 'deposit' &&
      movement.status === 'CONFIRMED' &&
      movement.time + movement.entry.heldDays * day > events.now();
    const heldAmount = sumOf([...movements.values()].filter(isHeld), ({ amount }) => amount);
    const withdrawable = ledger.balance(`${userId}/spot`, coin) - heldAmount;
    return withdrawable > 0n ? withdrawable : 0n;
  };

  /** Freezes the coins, then takes the steps to `outcome`. `reason`: why they are returned, if they are. */
  const withdraw = (
    { receiver, isNamed, ...request }: WithdrawalRequest,
    outcome: WithdrawalOutcome = 'FINISHED',
    reason?: string,
  ) => {
    const isInternal = receiver !== undefined;
    const fee = isNamed ? 0n : money(request.entry.fee);
    const { userId, entry, amount } = request;
    if (withdrawableOf(userId, entry.coin) < amount)
      throw new RejectedRequestError(-2010, 'insufficient balance');
    const movement = addMovement(request, 'withdraw', {
      fee,
      isInternal,
      note: request.note,
      clientId: request.clientId,
    });
    ledger.move(
      `${userId}/spot`,
      withdrawalAccountOf(movement),
      entry.coin,
      amount,
      'withdrawal_freeze',
      movement.id,
    );
    pushUpdate(movement);
    tellBalance(userId);

    const path: readonly Status[] = withdrawalPaths[outcome];
    const takeStep = (stepIndex: number) => {
      const status = path[stepIndex];
      if (!status) return;
      events.at(events.now() + stepDuration, () => {
        // The user can have canceled it meanwhile.
        if (movement.status !== path[stepIndex - 1]) return;
        if (status === 'FINISHED') return finish(movement, receiver);
        if (returnedStatuses.has(status)) {
          movement.reason = reason;
          return returnCoins(movement, status);
        }
        movement.status = status;
        pushUpdate(movement);
        // Withdrawals to other addresses finish when the chain has confirmed them, not with the next step.
        if (status !== 'REMITTED' || isInternal) return takeStep(stepIndex + 1);
        assignTxid(movement);
        return confirm(movement, () => finish(movement));
      });
    };
    takeStep(1);
    return movement;
  };

  const cancel = (userId: string, id: string) => {
    const movement = movements.get(id);
    if (movement?.userId !== userId || movement.type !== 'withdraw')
      throw new RejectedRequestError(-3001, 'TAPI_WALLET_RECORD_NOT_EXIST');
    if (!cancellableStatuses.has(movement.status))
      throw new RejectedRequestError(-3002, 'TAPI_WALLET_INVALID_OPERATION');
    returnCoins(movement, 'CANCELED');
    return movement;
  };

  return {
    deposit,
    withdraw,
    withdrawableOf,
    cancel,
    toWire,
    /** Credits the deposits that the travel rule has held back. Called when the user has entered their name. */
    release: (userId: string) => {
      for (const movement of movements.values())
        if (movement.userId === userId && movement.status === 'TR_IRREGULAR') credit(movement, houseAccount);
    },
    /** Adds a past deposit of the demo account to the history, without moving coins: they are in the ledger already. */
    noteDeposit: (request: DepositRequest) => {
      const { confirmations } = request.entry.chain;
      const movement = addMovement(request, 'deposit', { status: 'CONFIRMED', confirmations });
      assignTxid(movement);
    },
    /** Deposits and withdrawals of a user, the newest first. */
    of: (userId: string) =>
      [...movements.values()].filter((movement) => movement.userId === userId).toReversed(),
  };
};
export type Movements = ReturnType<typeof createMovements>;
