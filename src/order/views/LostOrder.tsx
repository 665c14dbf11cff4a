import { useStr } from '@/base/texts/translate';
import { useLostLately } from '@/change/lost/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';

/** Above the lists of orders: one whose answer never came may still be open, or have ended already. `thing`: what its form changes. */
export const LostOrder = ({ thing }: { thing: string }) => {
  const st = useStr();
  return useLostLately(thing) ? <HorizontalTips text={st('order_lost')} /> : null;
};
