import { useStr } from '@/base/texts/translate';
import { useRecentlyUnanswered } from '@/change/recovery/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';

/**
 * Above the lists of orders: one whose answer never came may still be open, or have ended already. `lockKey`: what its form
 * changes.
 */
export const LostOrder = ({ lockKey }: { lockKey: string }) => {
  const st = useStr();
  return useRecentlyUnanswered(lockKey) ? <HorizontalTips text={st('order_lost')} /> : null;
};
