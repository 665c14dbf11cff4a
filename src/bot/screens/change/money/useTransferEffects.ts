import { TransferType } from '@/base/trade/orderTypes';
import { stopsReachedWith } from '@/bot/change/stops/percentStops';
import { dueToLeaderAtWithdrawal } from '@/bot/copy/amountDueToLeader';
import { useBotWithProfit } from '@/bot/live/botsWithProfit';
import { sharesProfit } from '@/bot/profit/leaderShare';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useArbitrageLiquidation } from './useArbitrageLiquidation';

interface Transfer {
  type: TransferType;
  /** Adds money to the bot instead of withdrawing it. */
  isAdding: boolean;
  /** The entered amount. 0 while the field is empty. */
  amount: SafeDecimal;
  /** Current investment. Undefined if unknown. */
  invested?: Numeric;
}

/** The leader's share of a withdrawal from a copy. Undefined if the withdrawal contains no profit, `NaN` if the share is unknown. */
const leaderAmountOf = (copy: ExchangeOrder, { type, amount, invested }: Omit<Transfer, 'isAdding'>) => {
  if (type === TransferType.profit) return dueToLeaderAtWithdrawal(copy, amount);
  const { invested: investedInTotal = Number.NaN, addedMargin = 0 } = totalsOf(copy) ?? {};
  const currentInvestment = invested ?? investedInTotal + addedMargin;
  // Only what exceeds the investment is profit. Example: 100 were invested, and a position was closed with a profit of 20. Until
  // the bot opens the next one, the user can withdraw 120.
  const profitPart = amount.minus(currentInvestment);
  return profitPart.greaterThan(0) ? dueToLeaderAtWithdrawal(copy, profitPart) : undefined;
};

/** What a transfer between the account and a running bot changes. */
export const useTransferEffects = (order: ExchangeOrder, transfer: Transfer) => {
  const { isAdding, amount, invested } = transfer;
  const isTyped = amount.greaterThan(0);
  const investmentChange = isAdding ? amount : amount.negated();
  const investmentAfter =
    invested === undefined ? undefined : new SafeDecimal(invested).plus(investmentChange);
  const liquidation = useArbitrageLiquidation(order, isAdding, isTyped ? investmentChange : undefined);
  // The leader's share depends on the price.
  const liveBot = useBotWithProfit(order.id) ?? order;
  return {
    liveBot,
    /** Undefined if the current investment is unknown. */
    investmentAfter,
    /** Rows with the liquidation price. Empty without a perpetual position. */
    liquidation,
    /** The leader's share of a withdrawal. Undefined if there is none, `NaN` if it is unknown. */
    leaderAmount: !isAdding && sharesProfit(order) ? leaderAmountOf(liveBot, transfer) : undefined,
    /** The profit in percent changes with the investment, so it can reach a stop. */
    reachedStops: isTyped && investmentAfter ? stopsReachedWith(investmentAfter, liveBot) : [],
  };
};
