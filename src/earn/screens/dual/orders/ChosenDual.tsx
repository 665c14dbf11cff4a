import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/terms';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useEntryPrices } from './useEntryPrices';

/** The selected investment, before it is shared in a post. */
export const ChosenDual = ({ order }: { order: DualOrder }) => {
  const { st, priceNow, money, orderHeader, soon } = useDualTexts();
  const price = useEntryPrices([order])(order);
  const invested = getDualOrderInvestInfo(order);
  return (
    <SheetScrollView contentContainerStyle={{ paddingVertical: 16 }}>
      <DualCard
        coin={order.base}
        currency={order.currency}
        {...orderHeader(order, st('dual_ends_about', { date: soon(order.expire_time) }))}
        figures={[
          { title: st('dual_order_invested'), value: money(invested.value, invested.coin) },
          { title: st('dual_now'), value: priceNow(price) },
        ]}
      />
    </SheetScrollView>
  );
};
