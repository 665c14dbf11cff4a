import { leaderShareFractionOf } from '@/bot/profit/leaderShare';
import { splitLockedProfit } from '@/bot/profit/lockedProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isLockedGrid, paidToLeader, usedProfitOf } from './amountDueToLeader';

/** Tolerance for rounding errors. */
const tolerance = 1e-6;

/**
 * What the leader of a copied bot got of `profit`, an amount that the user has withdrawn or reinvested earlier. `NaN` if unknown.
 *
 * The record only contains the sum of all payments. For example, the user has withdrawn 100 USDT in several parts, and the leader's
 * share is 10%. If the leader got 10, the full share was paid each time: 3 of a part of 30. If the leader got only 8, as the copy
 * had made losses before a withdrawal, that is known for the whole 100, but not for each part.
 */
const leaderPartOf = (bot: ExchangeOrder, profit: Numeric): SafeDecimal => {
  // Losses aren't shared. A reinvestment after a loss is negative.
  if (!isFollow(bot) || Number(profit) <= 0) return new SafeDecimal(0);
  const leaderShare = leaderShareFractionOf(bot);
  const paidAmount = paidToLeader(bot);
  const usedProfit = usedProfitOf(bot);
  const hasPaidFullShare = paidAmount > usedProfit * leaderShare - tolerance;
  if (hasPaidFullShare) return new SafeDecimal(profit).times(leaderShare);
  const isWholeProfit = Number(profit) > usedProfit - tolerance;
  const isPaymentKnown = isWholeProfit || paidAmount === 0;
  return new SafeDecimal(isPaymentKnown ? paidAmount : Number.NaN);
};

/**
 * What the user got of `profit`, an amount that was withdrawn or reinvested earlier: the rest went to the leader of a copied bot,
 * or for locked grids to a charity and the exchange. `NaN` if unknown.
 */
export const receivedProfit = (bot: ExchangeOrder, profit: Numeric): SafeDecimal =>
  isLockedGrid(bot)
    ? splitLockedProfit(profit).user
    : new SafeDecimal(profit).minus(leaderPartOf(bot, profit));
