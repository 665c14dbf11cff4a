// Moves money between a simulated bot and the strategies that it runs.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import { investedIn, isRunning, type ParentDesk } from '../../bots/bot';
import { divide, formatMoney, type Money, money, multiply, parseMoney, sumOf } from '../../money';
import { aboveMaximumError } from '../shares';

/** Fraction of withdrawals that is withdrawn in addition from strategies, as they pay a fee for selling coins. */
const sellingFeeMargin = money('0.002');

/** Distributes an amount over the strategies by their investment. Strategies that reject their part are skipped. */
const distribute = (desk: ParentDesk, direction: 'in' | 'out', amount: Money) => {
  const strategies = desk.parts.filter(isRunning);
  const totalInvested = sumOf(strategies, investedIn);
  let remaining = amount;
  for (const [i, strategy] of strategies.entries()) {
    const isLast = i === strategies.length - 1;
    const part = isLast ? remaining : divide(multiply(amount, investedIn(strategy)), totalInvested);
    remaining -= part;
    try {
      strategy.bot.actions?.transfer?.({ type: 'investment', direction, amount: formatMoney(part) });
    } catch (error) {
      if (!(error instanceof RejectedRequestError)) throw error;
    }
  }
};

const deposit = (desk: ParentDesk, amount: Money, isDistributed: boolean) => {
  const available = desk.userAvailable(desk.pair.quote);
  if (amount <= 0n || amount > available) throw aboveMaximumError(available);
  const result = desk.transfer('investment', 'in', amount);
  if (isDistributed) distribute(desk, 'in', amount);
  return result;
};

/** Withdraws money that is in no strategy first. `isDistributed` takes the rest out of the strategies. */
const withdraw = (desk: ParentDesk, amount: Money, isDistributed: boolean) => {
  const { quote } = desk.pair;
  const missingAmount = amount - desk.botBalance(quote);
  if (isDistributed && missingAmount > 0n)
    distribute(desk, 'out', divide(missingAmount, money(1) - sellingFeeMargin));
  const available = desk.botBalance(quote);
  if (amount <= 0n || amount > available) throw aboveMaximumError(available);
  return desk.transfer('investment', 'out', amount);
};

/** Handles the user's transfer request. With a fixed amount for each strategy, the strategies neither get nor return money. */
export const transferFunds = (
  desk: ParentDesk,
  { type, direction, amount }: JsonObject,
  { hasFixedAmounts }: { hasFixedAmounts: boolean },
) => {
  // Other bots call this type "investment". Profit can't be withdrawn before the end, when the leader gets a share of it.
  if (type !== 'invest') throw new RejectedRequestError(-1, `a copy bot takes no ${String(type)}`);
  const move = direction === 'in' ? deposit : withdraw;
  return move(desk, parseMoney(amount) ?? 0n, !hasFixedAmounts);
};
