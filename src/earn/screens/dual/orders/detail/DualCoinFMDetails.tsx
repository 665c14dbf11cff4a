import { useIsLogin } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { ShareButton } from '@/component/button/ShareButton';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import { useDualOrder } from '@/earn/dual/orders/useDualOrder';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { DualBotDetail } from '@/earn/screens/dual/bot/DualBotDetail';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { dualOrderPoster } from '@/earn/share/dualPosters';
import { openPoster } from '@/share/openPoster';
import { DualOrderDetail } from './DualOrderDetail';

/**
 * A dual investment earns interest, and is paid out in one of two coins, depending on the price at its end. This page shows one of
 * them (`base` and `client_dual_id`), or a bot that repeats them (`hm_order_id`). `order` is the record that the previous page has
 * loaded: it is shown until the latest one arrives.
 */
export default function DualCoinFMDetails() {
  const { st, title } = useDualTexts();
  const params = useParams('DualCoinFMDetails') ?? {};
  const { hm_order_id, base = '', client_dual_id = '', order: initialOrder } = params;
  // Guests see the sign-in button, and send no request.
  const orderId = { base: useIsLogin() ? base : '', client_dual_id };
  const { data: order = initialOrder, isLoading, error, refetch } = useDualOrder(orderId, initialOrder);
  // Trial money and cancelled orders have no return to share.
  const canShare =
    order && order.dual_type !== 'unknown' && !hasTrialMoney(order.extra) && phaseOf(order) !== 'cancelled';
  const contentOf = () => {
    if (hm_order_id) return <DualBotDetail id={hm_order_id} />;
    if (order) return <DualOrderDetail order={order} />;
    return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />;
  };
  return (
    <SignedInPage
      title={order ? title(order) : st(hm_order_id ? 'dual_detail_bot' : 'dual_detail_title')}
      right={canShare && <ShareButton onPress={() => openPoster(dualOrderPoster(order))} />}
    >
      {contentOf()}
    </SignedInPage>
  );
}
