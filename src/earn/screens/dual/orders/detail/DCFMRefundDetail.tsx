import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useDualOrder } from '@/earn/dual/orders/useDualOrder';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { DualOrderDetail } from './DualOrderDetail';

const none = { base: '', client_dual_id: '' };

const Settlement = () => {
  const { st } = useDualWords();
  const { order: known, queryOrderParams = none } = useParams('DCFMRefundDetail') ?? {};
  const { data: order = known, isLoading, error, refetch } = useDualOrder(queryOrderParams, known);
  if (!order)
    return (
      <PageLoadingOrError
        isLoading={isLoading}
        error={error}
        onRetry={refetch}
        text={queryOrderParams === none ? st('dual_detail_gone') : undefined}
      />
    );
  return (
    <>
      {Boolean(error) && <StaleNotice error={error} onRetry={() => void refetch()} />}
      <DualOrderDetail order={order} isRound={queryOrderParams === none} />
    </>
  );
};

/** How one investment was paid out: one of the user's, or a round of a bot. */
export default function DCFMRefundDetail() {
  const { st } = useDualWords();
  return (
    <SignedInPage title={st('dual_settle_title')}>
      <Settlement />
    </SignedInPage>
  );
}
