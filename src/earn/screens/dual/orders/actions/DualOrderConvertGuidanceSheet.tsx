/*
 * Tells the user what was invested and what it became, then offers two ways on: the order's page,
 * or collecting the payout. `collectOrder` opens it for converted payouts that the page hasn't
 * explained. Both buttons close the sheet first.
 */
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { collectDual } from '@/earn/dual/orders/collectDual';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import { DualCoinType } from '@/earn/dual/terms';
import { openDualOrder } from '@/earn/screens/dual/orders/openDualOrder';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/** Explains before collecting that the investment was converted to the other coin, with a link to the details. */
export default function DualOrderConvertGuidanceSheet({
  order,
  onDone,
}: {
  order: DualOrder;
  onDone: () => void;
}) {
  const { st, amountText, nameOf } = useDualTexts();
  const invested = getDualOrderInvestInfo(order);
  // An order without a payout yields empty strings instead of throwing when the fields are read.
  const { amount, coin } = payoutOfOrder(order) ?? { amount: '', coin: '' };
  const received = amountText(amount, coin);
  // Returns a press handler and runs nothing itself. The order matters: the sheet is dismissed
  // before the details open or the collection starts.
  const closeAnd = (action: () => void) => () => {
    onDone();
    action();
  };
  return (
    <SheetFrame
      title={st(order.dual_type === DualCoinType.base ? 'dual_convert_sold' : 'dual_convert_bought', {
        coin: nameOf(order.base),
      })}
      onClose={onDone}
      actions={[
        { text: st('dual_convert_detail'), onPress: closeAnd(() => openDualOrder(order)) },
        {
          text: st('dual_collect_amount', { amount: received }),
          onPress: closeAnd(() => void collectDual([order])),
        },
      ]}
    >
      {st('dual_convert_text', { invested: amountText(invested.value, invested.coin), received })}
    </SheetFrame>
  );
}
