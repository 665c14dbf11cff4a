import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { RedPacket } from '@/rewards/redPackets/packets';

/** Opens suggestions for using the received coins. */
export const chooseProduct = ({ coin, ownAmount }: Pick<RedPacket, 'coin' | 'ownAmount'>) =>
  openLazySheet(() => import('./RedPacketSelectProduct'), { coin, amount: ownAmount });
