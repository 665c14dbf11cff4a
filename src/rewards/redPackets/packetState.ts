import { now } from '@/network/clock/now';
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
