import { useStr } from '@/base/texts/translate';
import type { RedPacket } from '@/rewards/redPackets/packets';

/** The sender's message in quotation marks, or a default one. Isolated, so that its text direction doesn't affect the rest. */
export const usePacketMessage = ({ wishing }: Pick<RedPacket, 'wishing'>): string => {
  const st = useStr();
  return wishing ? st('red_packet_said', { wish: `\u2068${wishing}\u2069` }) : st('red_packet_wish');
};
