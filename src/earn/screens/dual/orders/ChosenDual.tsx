/*
 * Shows one investment as a card without actions in a scrollable sheet: a header with the
 * approximate end date, the invested amount and the current index price. Everything but the price
 * is derived from the order passed in.
 */
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useIndexPriceOf } from './useIndexPriceOf';

/** The selected investment, before it is shared in a post. */
export const ChosenDual = ({ order }: { order: DualOrder }) => {
  const { st, priceText, amountText, orderHeader, shortDate } = useDualTexts();
  // The hook takes a list of orders and returns a lookup function, so the single order is wrapped
  // in an array first and then handed to that function.
  const indexPrice = useIndexPriceOf([order])(order);
  const invested = getDualOrderInvestInfo(order);
  return (
    <SheetScrollView contentContainerStyle={{ paddingVertical: 16 }}>
      <DualCard
        coin={order.base}
        currency={order.currency}
        {...orderHeader(order, st('dual_ends_about', { date: shortDate(order.expire_time) }))}
        figures={[
          { title: st('dual_order_invested'), value: amountText(invested.value, invested.coin) },
          { title: st('dual_now'), value: priceText(indexPrice) },
        ]}
      />
    </SheetScrollView>
  );
};
