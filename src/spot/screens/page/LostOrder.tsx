import { useStr } from '@/base/texts/translate';
import { useLostLately } from '@/change/lost/unanswered';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { spotFormInWork } from '@/spot/orders/spotOrder';

/** Above the lists of orders: one whose answer never came may wait in either of them, or have ended already. */
export const LostOrder = ({ pair }: { pair: string }) => {
  const st = useStr();
  return useLostLately(spotFormInWork(pair)) ? <HorizontalTips text={st('spot_order_lost')} /> : null;
};
