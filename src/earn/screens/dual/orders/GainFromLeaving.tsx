import { ParamsList } from '@/component/row/ParamsList';
import { investedCoinOf } from '@/earn/dual/figures';
import { orderLockKey } from '@/earn/dual/orders/orderLockKey';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import { getCurrentRoundRedeemProfit } from '@/earn/dual/orders/roundProfit';
import { useRedemption } from '@/earn/dual/orders/useRedemption';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';

/**
 * Profit of a dual investment if the user redeems it now, before its term ends. Shows nothing if that would be a loss, or isn't
 * possible. Not for bots, which invest again and again: the gain of one round could hide the losses of earlier ones.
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
          value: amountText(gain, investedCoinOf(order, order.dual_type).coin, 'always'),
          tone: 'rise',
        },
      ]}
    />
  );
};
