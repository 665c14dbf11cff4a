import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { toNumberOrNaN, toNumberOrZero, toRecordOrEmpty } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { percentOf } from './figures';

const termsOf = ({ originOrderData }: ExchangeOrder) => {
  const { share_ratio, given_share_profit } = toRecordOrEmpty(originOrderData.hm_order_data);
  return { part: toNumberOrNaN(share_ratio), given: toNumberOrNaN(given_share_profit) };
};

/**
 * The leader's share of a copy's profit as a fraction, `NaN` if unknown. For a leader's own bot, the share that followers pay.
 */
export const leaderShareFractionOf = (order: ExchangeOrder): number => {
  const { part } = termsOf(order);
  if (isFollow(order)) return part;
  return order.exchangeCopyBotOrder ? 0 : toNumberOrZero(part);
};

/** The user's part of a copy's profit. While running, nothing is deducted, as the leader's share is due at the closing. */
export const userProfitOf = (order: ExchangeOrder, gained: number): number => {
  if (order.isRunning || !isFollow(order)) return gained;
  const { part, given } = termsOf(order);
  return gained - (Number.isNaN(given) ? Math.max(0, gained) && gained * part : given);
};

/** Replaces the profit and its percentage in a record by the user's part. */
export const withUserProfit = <Told extends object>(order: ExchangeOrder, record: Told): Told => {
  if (!isRecord(record)) return record;
  const { totalProfit: gained, totalProfitPercent: percent } = record;
  if (typeof gained !== 'number' || typeof percent !== 'number') return record;
  const totalProfit = userProfitOf(order, gained);
  if (totalProfit === gained) return record;
  return { ...record, totalProfit, totalProfitPercent: percentOf(totalProfit, (gained * 100) / percent) };
};
