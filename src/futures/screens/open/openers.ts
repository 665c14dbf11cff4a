import type { SignNavigation } from '@/account/state/signNavigation';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickPosition';
import { isRecord } from '@/network/values';
import { type Leader, openCopySheet } from './copy/openCopySheet';
import { checkTraderAccountEnable } from './futuresGate';

// Sheets for one-click positions that other parts of the app open.

/**
 * Opens the form to copy a shared position, whose id is also the leader's `id`. Users without a futures account are sent to open
 * one first.
 */
export const openSharedPosition = (
  record: unknown,
  leader: Omit<Leader, 'id'>,
  navigation: SignNavigation,
) => {
  if (!isRecord(record) || !checkTraderAccountEnable(navigation)) return;
  const order = transferOrderAPIToUI(record);
  openCopySheet({ order, leader: { ...leader, id: order.hm_order_id } });
};
