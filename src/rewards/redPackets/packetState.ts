import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { RedPacket } from './packets';

/** Texts of the states of a sent packet. `received`: all shares were received. */
export const sentStateTexts = {
  received: 'red_packet_state_received',
  returned: 'red_packet_state_returned',
  open: 'red_packet_state_open',
} as const;

export const sentStateOf = ({
  settleState,
  expireTime,
  receivedCount,
  totalCount,
}: RedPacket): keyof typeof sentStateTexts => {
  // For a sender who took a share, `settleState` stays "transferred", so the number of shares is compared, too.
  if (settleState === 'received' || receivedCount === totalCount) return 'received';
  if (settleState === 'returned' || expireTime <= now()) return 'returned';
  return 'open';
};

/** Whether shares are left, so that the packet can be shared with others. */
export const isOpenToOthers = (packet: RedPacket) => sentStateOf(packet) === 'open';

/** Whether a packet has expired without any receiver, so that its sender gets back the whole amount. */
export const isReturnedUnopened = (packet: RedPacket) =>
  sentStateOf(packet) === 'returned' && !(packet.receivedCount > 0);

/** Amount of a sent packet that nobody has received yet, and that hasn't come back to the sender. "NaN" if unknown. */
export const outstandingAmountOf = (packet: RedPacket): string => {
  const { settleState, totalAmount, totalCount, receivedAmount, receivedCount, returnedAmount } = packet;
  if (settleState === 'received' || settleState === 'returned' || receivedCount === totalCount) return '0';
  return new SafeDecimal(totalAmount).minus(receivedAmount).minus(returnedAmount).toFixed();
};
