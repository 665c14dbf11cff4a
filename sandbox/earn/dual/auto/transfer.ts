// Simulates transfers to and from a bot for dual investments.

import { minute } from '../../../core/spans';
import type { TradingDesk } from '../../../exchange/bots/tradingDesk';
import { aboveMaximumError, belowMinimumError } from '../../../exchange/kinds/shares';
import {
  formatMoney,
  minOf,
  type Money,
  parseMoney,
  smallestStep,
  zeroIfNegative,
} from '../../../exchange/money';
import type { JsonObject } from '../../../market/wire';
import { decimalsOf, limitsOf } from '../dualMarkets';
import { rejectWrongState } from '../redeemEarly';

export type TransferType = 'transfer_in' | 'transfer_out';
interface PendingTransfer {
  type: TransferType;
  amount: Money;
  id: unknown;
  time: number;
}

/**
 * A deposit or withdrawal that is executed between two rounds, when the bot holds `coin`, in which the user has invested.
 * `ownBalance` returns the bot's balance of this coin without pending deposits.
 */
export const createTransfer = (desk: TradingDesk, coin: string, ownBalance: () => Money) => {
  let pendingTransfer: PendingTransfer | undefined;
  const limitsFor = (type: TransferType): [minAmount: Money, maxAmount: Money] => {
    const { least: minAmount, most } = limitsOf(coin);
    // After a withdrawal, the minimum for the next investment must remain.
    return type === 'transfer_in'
      ? [minAmount, zeroIfNegative(minOf(desk.userAvailable(coin), most - ownBalance()))]
      : [smallestStep(decimalsOf(coin)), zeroIfNegative(ownBalance() - minAmount)];
  };
  const cancelPending = () => {
    if (pendingTransfer?.type === 'transfer_in')
      desk.transfer('investment', 'out', pendingTransfer.amount, coin);
    pendingTransfer = undefined;
  };
  return {
    /** Pending deposit in this coin. It is in the bot's ledger account, but not part of the bot's balance yet. */
    pendingDepositOf: (queriedCoin: string): Money =>
      pendingTransfer?.type === 'transfer_in' && queriedCoin === coin ? pendingTransfer.amount : 0n,
    /** Limits of a new transfer. */
    check: (type: TransferType) => {
      const [minAmount, maxAmount] = limitsFor(type);
      return { min_amount: formatMoney(minAmount), max_amount: formatMoney(maxAmount) };
    },
    ask: (type: TransferType, { amount, client_order_id }: JsonObject) => {
      if (pendingTransfer) rejectWrongState();
      const [minAmount, maxAmount] = limitsFor(type);
      const requestedAmount = parseMoney(amount) ?? 0n;
      if (requestedAmount < minAmount) throw belowMinimumError(minAmount);
      if (requestedAmount > maxAmount) throw aboveMaximumError(maxAmount);
      // Deposits are taken from the user's account immediately, so that they can't be spent twice.
      if (type === 'transfer_in') desk.transfer('investment', 'in', requestedAmount, coin);
      pendingTransfer = { type, amount: requestedAmount, id: client_order_id, time: desk.now() };
    },
    cancel: () => (pendingTransfer ? cancelPending() : rejectWrongState()),
    /**
     * Called when the bot ends, also without a pending transfer. Returns a pending deposit to the user before the bot's money is
     * paid out, as a copy could otherwise pay its leader's share of the profit from it.
     */
    cancelPending,
    /**
     * Executes the transfer between two rounds, and returns it. It remains pending while the bot holds the other coin, or too
     * little for the withdrawal.
     */
    settle: (): PendingTransfer | undefined => {
      if (!pendingTransfer) return undefined;
      const executedTransfer = pendingTransfer;
      const { type, amount } = executedTransfer;
      const holdsOtherCoin = ownBalance() === 0n;
      if (holdsOtherCoin) return undefined;
      if (type === 'transfer_out') {
        if (ownBalance() <= amount) return undefined;
        desk.transfer('investment', 'out', amount, coin);
      }
      // The coins of a deposit have been in the bot's account since the request.
      pendingTransfer = undefined;
      return executedTransfer;
    },
    record: () =>
      pendingTransfer && {
        transfer_bill: {
          type: pendingTransfer.type,
          amount: formatMoney(pendingTransfer.amount),
          coin,
          // Minutes for which the transfer has been pending.
          time_cost_gt_minute: Math.floor((desk.now() - pendingTransfer.time) / minute),
        },
      },
  };
};
