import { DualCoinType } from '@/earn/dual/terms';
import { isAwaitingPayout, isBetweenInvestments, isClosed } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';

/**
 * Price at which the coins of a dual investment bot are valued. After the bot's end, this is the price at that time. Before, it is the
 * index price, but at most the strike price while the bot sells.
 */
export const getOrderCalculatingIndex = (
  bot: DualAutoBotOrder,
  indexPrice: string | undefined,
): string | undefined => {
  const { stop_run_price, close_price, current_dual_type, current_invest } = bot;
  if (isAwaitingPayout(bot)) return stop_run_price || indexPrice;
  if (isClosed(bot)) return stop_run_price || close_price;
  const strike = current_invest?.strike;
  const isSelling = current_dual_type === DualCoinType.base && !isBetweenInvestments(bot);
  if (!isSelling || !indexPrice || !strike) return indexPrice;
  // The current investment sells the bot's coins at the strike price if the index price ends above it.
  return Number(indexPrice) < Number(strike) ? indexPrice : strike;
};
