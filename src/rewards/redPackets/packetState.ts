import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { RedPacket } from './packets';

/** Text id of the state of a sent packet. */
export const sentStateOf = ({ settleState, expireTime, receivedCount, totalCount }: RedPacket) => {
  // For a sender who took a share, `settleState` stays "transferred", so the number of shares is compared, too.
  if (settleState === 'received' || receivedCount === totalCount) return 'red_packet_state_received' as const;
  if (settleState === 'returned' || expireTime <= now()) return 'red_packet_state_returned' as const;
  return 'red_packet_state_open' as const;
};

/** Whether shares are left, so that the packet can be shared with others. */
export const isOpenToOthers = (packet: RedPacket) => sentStateOf(packet) === 'red_packet_state_open';

/** Whether a packet has expired without any receiver, so that its sender gets back the whole amount. */
export const isReturnedUnopened = (packet: RedPacket) =>
  sentStateOf(packet) === 'red_packet_state_returned' && !(packet.receivedCount > 0);

/** Amount of a sent packet that nobody has received yet, and that hasn't come back to the sender. "NaN" if unknown. */
export const outstandingAmountOf = (packet: RedPacket): string => {
  const { settleState, totalAmount, totalCount, receivedAmount, receivedCount, returnedAmount } = packet;
  if (settleState === 'received' || settleState === 'returned' || receivedCount === totalCount) return '0';
  return new SafeDecimal(totalAmount).minus(receivedAmount).minus(returnedAmount).toFixed();
};
