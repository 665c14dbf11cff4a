import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useDualOrder } from '@/earn/dual/orders/useDualOrder';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { DualOrderDetail } from './DualOrderDetail';

/** For rounds of a bot, which are passed as `order` and not loaded again. */
const noOrder = { base: '', client_dual_id: '' };

const Settlement = () => {
  const { st } = useDualTexts();
  const { order: initialOrder, queryOrderParams = noOrder } = useParams('DCFMRefundDetail') ?? {};
  const {
    data: order = initialOrder,
    isLoading,
    error,
    refetch,
  } = useDualOrder(queryOrderParams, initialOrder);
  if (!order)
    return (
      <PageLoadingOrError
        isLoading={isLoading}
        error={error}
        onRetry={refetch}
        // Without parameters, no order is requested.
        text={queryOrderParams === noOrder ? st('dual_detail_gone') : undefined}
      />
    );
  return (
    <>
      {Boolean(error) && <StaleNotice error={error} onRetry={() => void refetch()} />}
      <DualOrderDetail order={order} isRound={queryOrderParams === noOrder} />
    </>
  );
};

/** Settlement of a single investment, or of one round of a bot. */
export default function DCFMRefundDetail() {
  const { st } = useDualTexts();
  return (
    <SignedInPage title={st('dual_settle_title')}>
      <Settlement />
    </SignedInPage>
  );
}
