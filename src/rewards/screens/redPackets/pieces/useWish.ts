import { useStr } from '@/base/texts/translate';
import type { RedPacket } from '@/rewards/redPackets/packets';

/** What came with a packet: what its sender has written stands in quotation marks, and turns nothing around it. */
export const useWish = ({ wishing }: Pick<RedPacket, 'wishing'>): string => {
  const st = useStr();
  return wishing ? st('red_packet_said', { wish: `\u2068${wishing}\u2069` }) : st('red_packet_wish');
};
