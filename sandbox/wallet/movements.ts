import { createHash } from 'node:crypto';
import { Refusal } from '../account/Refusal';
import type { Core } from '../exchange/core';
import { house } from '../exchange/ledger';
import { type Money, money, textOf } from '../exchange/money';
import type { Chain } from '../onchain/chain/chain';
import { tokenOfCoin } from '../onchain/tokens';
import type { ChainCoin } from './chainCoins';

/** How a withdrawal goes, step by step. What ends before "FINISHED" gives the money back, or waits for somebody. */
const withdrawalPaths = {
  FINISHED: ['APPLIED', 'APPROVED', 'REMITTED', 'FINISHED'],
  SHORTAGE: ['APPLIED', 'SHORTAGE'],
  TR_PENDING: ['APPLIED', 'TR_PENDING'],
  REJECTED: ['APPLIED', 'REJECTED'],
  RARUDA_REJECTED: ['APPLIED', 'RARUDA_REJECTED'],
  TR_EXCEPTION: ['APPLIED', 'TR_PENDING', 'TR_EXCEPTION'],
  FAILED: ['APPLIED', 'APPROVED', 'FAILED'],
} as const;
/** What becomes of a deposit once the chain has confirmed it. Only a confirmed one is booked. */
const depositEnds = ['CONFIRMED', 'CHECKING', 'ABNORMAL', 'RISKY', 'RETURNED', 'TR_IRREGULAR'] as const;

export type WithdrawalEnd = keyof typeof withdrawalPaths;
export type DepositEnd = (typeof depositEnds)[number];
export const isWithdrawalEnd = (end: unknown): end is WithdrawalEnd =>
  Object.hasOwn(withdrawalPaths, String(end));
export const isDepositEnd = (end: unknown): end is DepositEnd => depositEnds.some((known) => known === end);

type Status =
  | DepositEnd
  | 'NOTIFIED'
  | 'RECEIVED'
  | 'CANCELED'
  | (typeof withdrawalPaths)[WithdrawalEnd][number];
const givingBack: ReadonlySet<Status> = new Set(['REJECTED', 'RARUDA_REJECTED', 'TR_EXCEPTION', 'FAILED']);
const cancellable: ReadonlySet<Status> = new Set(['APPLIED', 'SHORTAGE']);

/** A deposit or a withdrawal. */
export interface Movement {
  id: string;
  userId: string;
  type: 'deposit' | 'withdraw';
  entry: ChainCoin;
  /** All that leaves or arrives; the fee of a withdrawal is a part of it. */
  amount: Money;
  fee: Money;
  address: string;
  tag: string;
  time: number;
  status: Status;
  confirmations: number;
  txid: string;
  /** Between two accounts of the exchange: no chain sees it. */
  isInternal: boolean;
  reason?: string;
  note?: string;
  /** The app's own id for it. */
  clientId?: string;
}
type Asked = Pick<Movement, 'userId' | 'entry' | 'amount' | 'address' | 'tag'>;

export interface WithdrawalRequest extends Asked, Pick<Movement, 'note' | 'clientId'> {
  /** The user of the exchange to whom it goes. */
  receiver?: string;
  /** Their name was given, and no address: no network is paid for that. */
  isNamed?: boolean;
}

/** How long a step of the wallet's people, or a block of any chain, takes here. */
const pace = 10_000;

const toWire = (movement: Movement) => {
  const { id, type, entry, amount, fee, reason, note, clientId } = movement;
  return {
    id,
    type,
    currency: entry.code,
    coin: entry.coin,
    amount: textOf(amount),
    fee: { currency: entry.coin, cost: textOf(fee) },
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

/** Coins on their way into the exchange and out of it. Time moves them on; every coin passes the one ledger. */
export const createMovements = ({ events, ledger, stream, tellBalance }: Core, chain: Chain) => {
  const movements = new Map<string, Movement>();
  let lastId = 7_000_000;

  const tell = (movement: Movement) =>
    stream.push(movement.userId, 'velkor_wallet', movement.id, () => toWire(movement));
  const note = (asked: Asked, type: Movement['type'], rest: Partial<Movement> = {}): Movement => {
    const movement: Movement = {
      id: String((lastId += 1)),
      type,
      fee: 0n,
      time: events.now(),
      status: type === 'deposit' ? 'NOTIFIED' : 'APPLIED',
      confirmations: 0,
      txid: '',
      isInternal: false,
      ...asked,
      ...rest,
    };
    movements.set(movement.id, movement);
    return movement;
  };
  const sendOnChain = (movement: Movement) => {
    movement.txid = createHash('sha256').update(`${movement.type} ${movement.id}`).digest('hex');
  };
  /** Counts blocks up to what the chain asks for, and goes on then. */
  const confirm = (movement: Movement, goOn: () => void) => {
    events.at(events.now() + pace, () => {
      movement.confirmations += 1;
      if (movement.confirmations >= movement.entry.chain.confirmations) goOn();
      else confirm(movement, goOn);
      tell(movement);
    });
  };

  const book = (movement: Movement, from: string) => {
    const { userId, entry, amount, id } = movement;
    ledger.move(from, `${userId}/spot`, entry.coin, amount, 'deposit', id);
    movement.status = 'CONFIRMED';
    tell(movement);
    tellBalance(userId);
  };
  /** Coins have been sent to a deposit address. */
  const deposit = (asked: Asked, end: DepositEnd = 'CONFIRMED') => {
    const movement = note(asked, 'deposit');
    sendOnChain(movement);
    tell(movement);
    confirm(movement, () => {
      movement.status = 'RECEIVED';
      events.at(events.now() + pace, () => {
        if (end === 'CONFIRMED') return book(movement, house);
        movement.status = end;
        return tell(movement);
      });
    });
    return movement;
  };

  const purseOf = ({ userId, id }: Movement) => `${userId}/withdrawal/${id}`;
  const giveBack = (movement: Movement, status: Status) => {
    movement.status = status;
    ledger.empty(purseOf(movement), `${movement.userId}/spot`, 'withdrawal_return', movement.id);
    tell(movement);
    tellBalance(movement.userId);
  };
  /** A user's wallet on the chain is ours as well; where other coins go, nobody here knows. */
  const leave = ({ id, entry, amount, fee, address, txid }: Movement, ledgerAccount: string) => {
    const token = entry.chain.name === 'ERC20' ? tokenOfCoin(entry.coin) : undefined;
    const [arriving, why] = [amount - fee, 'withdrawal'];
    if (!token) return ledger.move(ledgerAccount, house, entry.coin, arriving, why, id);
    const from = { ledgerAccount, address: entry.chain.addressFor('all') };
    chain.deliver({ from, to: address, token, amount: arriving, hash: `0x${txid}`, why, of: id });
  };
  const finish = (movement: Movement, receiver?: string) => {
    const { id, userId, entry, amount, fee } = movement;
    const ledgerAccount = purseOf(movement);
    movement.status = 'FINISHED';
    ledger.move(ledgerAccount, house, entry.coin, fee, 'withdrawal_fee', id);
    if (receiver) {
      const { address, tag } = movement;
      const arriving = { userId: receiver, entry, amount: amount - fee, address, tag };
      book(note(arriving, 'deposit', { isInternal: true }), ledgerAccount);
    } else leave(movement, ledgerAccount);
    tell(movement);
    tellBalance(userId);
  };

  const withdraw = (
    { receiver, isNamed, ...asked }: WithdrawalRequest,
    end: WithdrawalEnd = 'FINISHED',
    reason?: string,
  ) => {
    const isInternal = receiver !== undefined;
    const fee = isNamed ? 0n : money(asked.entry.fee);
    const { userId, entry, amount } = asked;
    if (ledger.balance(`${userId}/spot`, entry.coin) < amount)
      throw new Refusal(-2010, 'insufficient balance');
    const movement = note(asked, 'withdraw', { fee, isInternal, note: asked.note, clientId: asked.clientId });
    ledger.move(`${userId}/spot`, purseOf(movement), entry.coin, amount, 'withdrawal_freeze', movement.id);
    tell(movement);
    tellBalance(userId);

    const path: readonly Status[] = withdrawalPaths[end];
    const takeStep = (place: number) => {
      const status = path[place];
      if (!status) return;
      events.at(events.now() + pace, () => {
        // Somebody has taken it back meanwhile.
        if (movement.status !== path[place - 1]) return;
        if (status === 'FINISHED') return finish(movement, receiver);
        if (givingBack.has(status)) {
          movement.reason = reason;
          return giveBack(movement, status);
        }
        movement.status = status;
        tell(movement);
        if (status !== 'REMITTED' || isInternal) return takeStep(place + 1);
        sendOnChain(movement);
        return confirm(movement, () => finish(movement));
      });
    };
    takeStep(1);
    return movement;
  };

  const cancel = (userId: string, id: string) => {
    const movement = movements.get(id);
    if (movement?.userId !== userId || movement.type !== 'withdraw')
      throw new Refusal(-3001, 'TAPI_WALLET_RECORD_NOT_EXIST');
    if (!cancellable.has(movement.status)) throw new Refusal(-3002, 'TAPI_WALLET_INVALID_OPERATION');
    giveBack(movement, 'CANCELED');
    return movement;
  };

  return {
    deposit,
    withdraw,
    cancel,
    toWire,
    /** Books what has waited for the user's name. */
    release: (userId: string) => {
      for (const movement of movements.values())
        if (movement.userId === userId && movement.status === 'TR_IRREGULAR') book(movement, house);
    },
    /** Notes a deposit that the ledger has booked already. */
    noteDeposit: (asked: Asked) => {
      const { confirmations } = asked.entry.chain;
      const movement = note(asked, 'deposit', { status: 'CONFIRMED', confirmations });
      sendOnChain(movement);
    },
    /** The newest first. */
    of: (userId: string) => [...movements.values()].filter((one) => one.userId === userId).toReversed(),
  };
};
export type Movements = ReturnType<typeof createMovements>;
