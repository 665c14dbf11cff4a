import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { DateUtils } from '@/network/date/DateUtils';

/** Explains the settlement price of an investment. */
export const DualOrderDelivery = ({ order, onDone }: { order: DualOrder; onDone: () => void }) => {
  const { st, shortDate, nameOf } = useDualTexts();
  return (
    <SheetFrame
      title={st('dual_v2_order_settle_price')}
      actions={[{ text: st('got_it_title'), onPress: onDone }]}
    >
      {st('dual_v2_order_settle_price_des', {
        date: shortDate(order.expire_time),
        // Only the time zone is used: the hours have no effect on it.
        offset: DateUtils.getLocalHourAndZone(0, 0, order.expire_time).zone,
        base: nameOf(order.base),
        quote: nameOf(order.currency),
      })}
    </SheetFrame>
  );
};
