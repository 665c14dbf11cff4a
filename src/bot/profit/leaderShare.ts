import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { toNumberOrNaN, toNumberOrZero, toRecordOrEmpty } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { percentOf } from './figures';

/** `leaderShare`: fraction of the profit. `paidAmount`: what the leader has received so far, in the coin of the profit. */
const shareTermsOf = ({ originOrderData }: ExchangeOrder) => {
  const { share_ratio, given_share_profit } = toRecordOrEmpty(originOrderData.hm_order_data);
  return { leaderShare: toNumberOrNaN(share_ratio), paidAmount: toNumberOrNaN(given_share_profit) };
};

/**
 * Whether the user gives away a share of the profit: to the leader of a copy, or to the expert whose signals the bot follows. Bots
 * that follow signals are recognised by the paid amount. `share_ratio` alone proves nothing: in the record of a leader's bot, it is
 * what others pay for copying it.
 */
export const sharesProfit = (order: ExchangeOrder): boolean =>
  isFollow(order) || !Number.isNaN(shareTermsOf(order).paidAmount);

/** The leader's share of the profit as a fraction: 0 for bots that share none, `NaN` if unknown. */
export const leaderShareFractionOf = (order: ExchangeOrder): number => {
  const { leaderShare } = shareTermsOf(order);
  if (isFollow(order)) return leaderShare;
  // A copy bot that follows no leader belongs to a leader, who receives `share_ratio` instead of paying it.
  if (order.exchangeCopyBotOrder) return 0;
  return sharesProfit(order) ? toNumberOrZero(leaderShare) : 0;
};

/** The user's part of a copy's profit. While running, nothing is deducted, as the leader's share is due at the closing. */
export const userProfitOf = (order: ExchangeOrder, profit: number): number => {
  if (order.isRunning || !sharesProfit(order)) return profit;
  const { leaderShare, paidAmount } = shareTermsOf(order);
  if (!Number.isNaN(paidAmount)) return profit - paidAmount;
  // Without a recorded payment, the leader's share is calculated. Losses aren't shared, even if the share is unknown.
  return profit > 0 ? profit - profit * leaderShare : profit;
};

/** Replaces the profit and its percentage in a record by the user's part. */
export const withUserProfit = <BotRecord extends object>(
  order: ExchangeOrder,
  record: BotRecord,
): BotRecord => {
  if (!isRecord(record)) return record;
  const { totalProfit: profit, totalProfitPercent: percent } = record;
  if (typeof profit !== 'number' || typeof percent !== 'number') return record;
  const totalProfit = userProfitOf(order, profit);
  if (totalProfit === profit) return record;
  // The investment is calculated from profit and percentage, as its field has another name in each type of record.
  return { ...record, totalProfit, totalProfitPercent: percentOf(totalProfit, (profit * 100) / percent) };
};
