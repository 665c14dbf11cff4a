/*
 * Confirmation sheet whose first button and close control only dismiss it, while the second
 * dismisses it and then cancels the order.
 */
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { investedCoinOf } from '@/earn/dual/figures';
import { cancelDual } from '@/earn/dual/orders/cancelDual';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/** Asks for confirmation to cancel an order that is still being placed. */
export default function DualOrderCancel({ order, onDone }: { order: DualOrder; onDone: () => void }) {
  const { st, nameOf } = useDualTexts();
  // Only the coin is needed here, to name in the text which money the cancellation concerns.
  const { coin } = investedCoinOf(order, order.dual_type);
  const cancel = () => {
    // The sheet closes before the request starts and doesn't wait for it, so nothing here shows
    // its outcome.
    onDone();
    void cancelDual(order);
  };
  return (
    <SheetFrame
      title={st('dual_v2_order_cancel_title')}
      onClose={onDone}
      actions={[
        { text: st('dual_v2_order_cancel_wait'), onPress: onDone },
        { text: st('dual_v2_order_cancel'), onPress: cancel },
      ]}
    >
      {st('dual_v2_order_cancel_des', { coin: nameOf(coin) })}
    </SheetFrame>
  );
}
