import { ParamsList } from '@/component/row/ParamsList';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { MainFigure } from '@/earn/screens/dual/MainFigure';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';

/** A dual investment that was cancelled before it started. */
export const CancelledOrder = ({ order }: { order: DualOrder }) => {
  const { st, date } = useDualTexts();
  const userAmountText = useUserAmountText();
  const { value, coin } = getDualOrderInvestInfo(order);
  const investedText = userAmountText(value, coin);
  return (
    <>
      {hasTrialMoney(order.extra) ? (
        // Trial money was lent to the user, and goes back to the exchange.
        <MainFigure caption={st('dual_order_cancelled')} figure={investedText} />
      ) : (
        // `dual_cancelled` says that the money is back in the balance.
        <MainFigure caption={st('dual_order_invested')} figure={investedText}>
          {st('dual_cancelled')}
        </MainFigure>
      )}
      <ParamsList
        omitEmpty
        data={[
          { title: st('dual_settle_began'), value: date(order.create_time) },
          { title: st('dual_settle_number'), value: order.client_dual_id },
        ]}
      />
    </>
  );
};
