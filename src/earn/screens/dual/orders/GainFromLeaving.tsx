import { ParamsList } from '@/component/row/ParamsList';
import { sideOf } from '@/earn/dual/figures';
import { orderLockKey } from '@/earn/dual/orders/orderLockKey';
import { getCurrentRoundRedeemProfit } from '@/earn/dual/orders/roundProfit';
import { useRedemption } from '@/earn/dual/orders/useRedemption';
import type { DualOrderRecord } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';

/**
 * What a single investment has gained if it is redeemed now. Empty if that would be a loss, or isn't possible. Bots can have lost
 * more in earlier rounds, so only their form for leaving shows this gain, together with the total.
 */
export const GainFromLeaving = ({ order }: { order: DualOrderRecord }) => {
  const { st } = useDualTexts();
  const amountText = useUserAmountText();
  const { info, redemption } = useRedemption(order, orderLockKey(order.client_dual_id));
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
