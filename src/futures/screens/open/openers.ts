import type { SignNavigation } from '@/account/state/signNavigation';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { isRecord } from '@/network/values';
import { type Leader, openCopySheet } from './copy/openCopySheet';
import { checkTraderAccountEnable } from './futuresGate';

/**
 * Opens the form to copy a one-click position that another user has shared. `record` is the server's record of the position.
 * Users without a futures account are sent to open one first.
 */
export const openSharedPosition = (
  record: unknown,
  leader: Omit<Leader, 'id'>,
  navigation: SignNavigation,
) => {
  if (!isRecord(record) || !checkTraderAccountEnable(navigation, 'PERP', true)) return;
  const order = transferOrderAPIToUI(record);
  openCopySheet({ order, leader: { ...leader, id: order.hm_order_id } });
};
