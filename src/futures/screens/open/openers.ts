import type { SignNavigation } from '@/account/state/signNavigation';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickPosition';
import { isRecord } from '@/network/values';
import { type Leader, openCopySheet } from './copy/openCopySheet';
import { checkTraderAccountEnable } from './futuresGate';

// Sheets of one-click positions that other areas open.

/** Lets whoever has found a shared position open the same. Who can't trade futures yet is shown the way there first. */
export const openSharedPosition = (
  record: unknown,
  leader: Omit<Leader, 'id'>,
  navigation: SignNavigation,
) => {
  if (!isRecord(record) || !checkTraderAccountEnable(navigation)) return;
  const order = transferOrderAPIToUI(record);
  openCopySheet({ order, leader: { ...leader, id: order.hm_order_id } });
};
