import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useDualOrder } from '@/earn/dual/orders/useDualOrder';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { DualOrderDetail } from './DualOrderDetail';

/** Without ids, `useDualOrder` sends no request. */
const noIds = { base: '', client_dual_id: '' };

const Settlement = () => {
  const { st } = useDualTexts();
  const { order: initialOrder, queryOrderParams } = useParams('DCFMRefundDetail') ?? {};
  const {
    data: order = initialOrder,
    isLoading,
    error,
    refetch,
  } = useDualOrder(queryOrderParams ?? noIds, initialOrder);
  if (!order)
    return (
      <PageLoadingOrError
        isLoading={isLoading}
        error={error}
        onRetry={refetch}
        // The page was opened without any order, so there is nothing to load.
        text={queryOrderParams ? undefined : st('dual_detail_gone')}
      />
    );
  return (
    <>
      {Boolean(error) && <StaleNotice error={error} onRetry={() => void refetch()} />}
      {/* Rounds of a bot can't be queried, so they are passed without `queryOrderParams`. */}
      <DualOrderDetail order={order} isRound={!queryOrderParams} />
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
