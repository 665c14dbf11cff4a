import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { toNumberOrNaN, toNumberOrZero, toRecordOrEmpty } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { percentOf } from './figures';

// A bot that copies another one, or follows the signals of an expert, pays a share of its profit. Here, the "leader" is the user who
// receives this share: the owner of the copied bot, or the expert.

const serverRecordOf = ({ originOrderData }: ExchangeOrder) => toRecordOrEmpty(originOrderData.hm_order_data);

/** Amount that a bot has paid to its leader so far, in the coin of the profit. `NaN` if the record has none. */
const paidAmountOf = (order: ExchangeOrder): number =>
  toNumberOrNaN(serverRecordOf(order).given_share_profit);

/**
 * The leader's share as a fraction, `NaN` if unknown. Only for bots that pay one: in the record of a leader's own bot, the same
 * field contains what its copies pay.
 */
const shareRatioOf = (order: ExchangeOrder): number => toNumberOrNaN(serverRecordOf(order).share_ratio);

/** Whether the user pays a share of the profit. Bots that follow signals are recognised by the paid amount, which starts at 0. */
export const sharesProfit = (order: ExchangeOrder): boolean =>
  isFollow(order) || !Number.isNaN(paidAmountOf(order));

/** Whether a copy-trading bot is the leader's own, which receives shares and pays none. */
const isLeadBot = (order: ExchangeOrder): boolean =>
  order.exchangeCopyBotOrder !== undefined && !isFollow(order);

/** The leader's share of the profit as a fraction: 0 for bots that share none, `NaN` if it is unknown for a copy. */
export const leaderShareFractionOf = (order: ExchangeOrder): number => {
  if (isLeadBot(order) || !sharesProfit(order)) return 0;
  const shareRatio = shareRatioOf(order);
  // A missing ratio means that the share of a copy is unknown. For signals, it means 0.
  return isFollow(order) ? shareRatio : toNumberOrZero(shareRatio);
};

/** The user's part of a bot's profit. While running, nothing is deducted, as the leader's share is due at the closing. */
export const userProfitOf = (order: ExchangeOrder, profit: number): number => {
  if (order.isRunning || !sharesProfit(order)) return profit;
  const paidAmount = paidAmountOf(order);
  if (!Number.isNaN(paidAmount)) return profit - paidAmount;
  // Without a recorded payment, the leader's share is calculated. Losses aren't shared, even if the share is unknown.
  return profit > 0 ? profit - profit * shareRatioOf(order) : profit;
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
