import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { RedPacket } from '@/rewards/redPackets/packets';

/** Offers ways to use what has come out of a packet. */
export const chooseProduct = ({ coin, ownAmount }: Pick<RedPacket, 'coin' | 'ownAmount'>) =>
  openLazySheet(() => import('./RedPacketSelectProduct'), { coin, amount: ownAmount }, 380);
