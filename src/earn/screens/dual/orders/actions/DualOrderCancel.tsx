import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDualOrderInvestInfo } from '../../../../dual/orders/orderInfo';
import { cancelDual } from '../../../../dual/orders/redeemEarly';
import type { DualOrder } from '../../../../dual/terms';
import { useDualWords } from '../../useDualWords';

/** Asks before an order is taken back that is still being placed. */
export default function DualOrderCancel({ order, onDone }: { order: DualOrder; onDone: () => void }) {
  const { $st, money } = useDualWords();
  const { value, coin } = getDualOrderInvestInfo(order);
  const cancel = () => {
    onDone();
    void cancelDual(order);
  };
  return (
    <SheetFrame
      title={$st('dual_v2_order_cancel_title')}
      actions={[
        { text: $st('dual_v2_order_cancel_wait'), onPress: onDone },
        { text: $st('dual_v2_order_cancel'), onPress: cancel },
      ]}
    >
      {$st('dual_v2_order_cancel_des', { amount: money(value, coin) })}
    </SheetFrame>
  );
}
