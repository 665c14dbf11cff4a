// Plans how a running futures grid closes a part of its position.

import type { JsonObject } from '../../../market/wire';
import {
  absolute,
  formatMoney,
  minOf,
  multiply,
  parseMoney,
  roundDown,
  smallestStep,
  zeroIfNegative,
} from '../../money';
import { minMarginOf } from '../futuresTerms';
import { moveMoney } from '../positionTransfers';
import { estimatesToWire } from './estimates';
import { type Plan, reasonIn, type RunningGrid } from './plan';

/** Previews are also GET requests, whose parameters are texts. */
const isTrue = (value: unknown) => value === true || value === 'true';

/**
 * Closes a part of the position. The user receives the investment of that part with its profit or loss: at the latest price, or
 * estimated for another one.
 */
export const planReduction = (
  { positions, desk, leg }: RunningGrid,
  { amount, skip_loss_check }: JsonObject,
  price = desk.price(),
): Plan => {
  const { pair, core } = desk;
  const { investment, rules } = leg.preview();
  const positionSize = absolute(leg.book.size());
  // What the investment has above the minimum margin. Without any, `maxAmount` is 0 and the
  // position counts as too small to reduce.
  const spareInvestment = zeroIfNegative(investment - minMarginOf(rules, pair, core));
  const minAmount = smallestStep(pair.amountDecimals);
  // With a position of 2, an investment of 100 and a minimum of 40, 60 is spare, so at most 1.2
  // can be closed.
  const maxAmount = roundDown((positionSize * spareInvestment) / investment, pair.amountDecimals);

  const closedAmount = parseMoney(amount) ?? 0n;
  // The same share of the investment as of the position. Without a position it is 0, which avoids
  // a division by 0.
  const closedInvestment = positionSize ? (investment * closedAmount) / positionSize : 0n;
  const change = { investment: -minOf(closedInvestment, investment), closedAmount };
  // `leg.preview` calculates with the latest price.
  const priceDifference = price - desk.price();
  // A short position gains when the price falls, hence the sign. Closing 0.5 at a price that is
  // higher by 10 adds 5 for a long position, and takes 5 from a short one.
  const profitDifference = multiply(priceDifference, leg.book.size() < 0n ? -closedAmount : closedAmount);
  const closingProfit = leg.preview(change).position.realizedProfit + profitDifference;
  // A loss can use up the investment of the closed part, but not more: 30 with a loss of 40
  // returns 0.
  const returnedAmount = zeroIfNegative(closedInvestment + closingProfit);

  const reason = reasonIn({
    INVALID_STATUS: leg.isPaused() || leg.isClosing(),
    POSITION_TOO_SMALL: !maxAmount,
    REDUCE_TOOM_SMALL: closedAmount < minAmount,
    REDUCE_TOO_MUCH: closedAmount > maxAmount,
    LOSS_GTE_INVESTMENT: !returnedAmount && !isTrue(skip_loss_check),
  });
  return {
    reason,
    answer: {
      min_amount: formatMoney(minAmount),
      max_amount: formatMoney(maxAmount),
      estimate_investment: formatMoney(closedInvestment),
      estimate_pnl: formatMoney(closingProfit),
      estimate_return: formatMoney(returnedAmount),
      ...estimatesToWire(leg, leg.preview({ ...change, profit: returnedAmount - closedInvestment })),
    },
    make: () => {
      // The payment follows from the profit that the book really realizes, not from the estimate,
      // so the profit is read before and after the change.
      const profitBefore = leg.book.realizedProfit();
      leg.recordChange('partial_liquidation', { quote_investment: formatMoney(-closedInvestment) }, () =>
        leg.apply(change),
      );
      const realizedProfit = leg.book.realizedProfit() - profitBefore;
      const paidAmount = zeroIfNegative(closedInvestment + realizedProfit);
      const transferResult = paidAmount ? moveMoney(positions, desk, 'investment', -paidAmount) : {};
      // `change` has already taken out the investment of the part, so only the difference is
      // passed: 5 if 30 returns as 35, and -30 if nothing is left.
      leg.payOut(paidAmount - closedInvestment);
      return transferResult;
    },
  };
};
