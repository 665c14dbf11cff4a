import { now } from '@/network/clock/now';
import type { RedPacket } from '@/rewards/redPackets/packets';

/** What a sent packet has come to. */
export const sentStateOf = ({ settleState, expireTime, receivedCount, totalCount }: RedPacket) => {
  // Whoever has a share is told of that alone.
  if (settleState === 'received' || receivedCount === totalCount) return 'red_packet_state_received' as const;
  if (settleState === 'returned' || expireTime <= now()) return 'red_packet_state_returned' as const;
  return 'red_packet_state_open' as const;
};

/** Whether something can still be taken: only then is there something to share. */
export const isOpenToOthers = (packet: RedPacket) => sentStateOf(packet) === 'red_packet_state_open';
