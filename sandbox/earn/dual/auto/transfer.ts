import { minute } from '../../../core/spans';
import type { TradingDesk } from '../../../exchange/bots/bot';
import { aboveMaximumError, belowMinimumError } from '../../../exchange/kinds/shares';
import {
  formatMoney,
  minOf,
  type Money,
  parseMoney,
  smallestStep,
  zeroIfNegative,
} from '../../../exchange/money';
import type { Item } from '../../../market/wire';
import { decimalsOf, limitsOf } from '../dualMarkets';
import { rejectEarlyRedemption } from '../redeemEarly';

export type TransferType = 'transfer_in' | 'transfer_out';
interface Bill {
  type: TransferType;
  amount: Money;
  id: unknown;
  time: number;
}

/**
 * A deposit or withdrawal that is executed between two rounds, when the bot holds its first coin. `own` returns the bot's balance
 * of this coin without pending deposits.
 */
export const createTransfer = (desk: TradingDesk, coin: string, own: () => Money) => {
  let bill: Bill | undefined;
  const limitsFor = (type: TransferType): [lowest: Money, highest: Money] => {
    const { least: lowest, most } = limitsOf(coin);
    return type === 'transfer_in'
      ? [lowest, zeroIfNegative(minOf(desk.available(coin), most - own()))]
      : [smallestStep(decimalsOf(coin)), zeroIfNegative(own() - lowest)];
  };
  const callOff = () => {
    if (bill?.type === 'transfer_in') desk.move('investment', 'out', bill.amount, coin);
    bill = undefined;
  };
  return {
    /** Pending deposits, which are in the bot's ledger account but not part of its balance yet. */
    notYetIn: (other: string): Money => (bill?.type === 'transfer_in' && other === coin ? bill.amount : 0n),
    check: (type: TransferType) => {
      const [lowest, highest] = limitsFor(type);
      return { min_amount: formatMoney(lowest), max_amount: formatMoney(highest) };
    },
    ask: (type: TransferType, { amount, client_order_id }: Item) => {
      if (bill) rejectEarlyRedemption();
      const [lowest, highest] = limitsFor(type);
      const wanted = parseMoney(amount) ?? 0n;
      if (wanted < lowest) throw belowMinimumError(lowest);
      if (wanted > highest) throw aboveMaximumError(highest);
      // Deposits are taken from the user's account immediately, so that they can't be spent twice.
      if (type === 'transfer_in') desk.move('investment', 'in', wanted, coin);
      bill = { type, amount: wanted, id: client_order_id, time: desk.now() };
    },
    cancel: () => (bill ? callOff() : rejectEarlyRedemption()),
    /** Returns a pending deposit when the bot ends. The leader has no share in it. */
    callOff,
    /** Executes the transfer between two rounds. It remains pending while the bot holds the other coin. */
    settle: (): Bill | undefined => {
      const done = bill;
      if (!done || own() === 0n || (done.type === 'transfer_out' && own() <= done.amount)) return undefined;
      if (done.type === 'transfer_out') desk.move('investment', 'out', done.amount, coin);
      bill = undefined;
      return done;
    },
    record: () =>
      bill && {
        transfer_bill: {
          type: bill.type,
          amount: formatMoney(bill.amount),
          coin,
          time_cost_gt_minute: Math.floor((desk.now() - bill.time) / minute),
        },
      },
  };
};
