import { ParamsList } from '@/component/row/ParamsList';
import { sideOf } from '@/earn/dual/figures';
import { getCurrentRoundRedeemProfit } from '@/earn/dual/orders/cycle';
import { useRedemption } from '@/earn/dual/orders/useRedemption';
import type { DualOrderRecord } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';

interface Props {
  /** An investment of the user, or the current one of a bot. */
  order: DualOrderRecord;
  /** That of the change that redeems the investment. */
  lockKey: string;
}

/** What an investment has gained if it is redeemed now. Empty if that would be a loss, or isn't possible. */
export const GainFromLeaving = ({ order, lockKey }: Props) => {
  const { st } = useDualTexts();
  const amountText = useUserAmountText();
  const { info, redemption } = useRedemption(order, lockKey);
  const gain = info && getCurrentRoundRedeemProfit({ ...order, redemption });
  if (!(Number(gain) > 0)) return null;
  return (
    <ParamsList
      data={[
        {
          title: st('dual_leave_gain'),
          value: amountText(gain, sideOf(order, order.dual_type).coin, 'always'),
          tone: 'rise',
        },
      ]}
    />
  );
};
