import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import type { useCardPayment } from './useCardPayment';

/** Shown instead of a payment while it loads, after errors, and if it doesn't exist. */
export const PaymentLoadingOrMissing = (query: Omit<ReturnType<typeof useCardPayment>, 'payment'>) => {
  const st = useStr();
  const { isLoading, error, refetch } = query;
  if (isLoading || error) return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />;
  return (
    <EmptyComponent
      text={st('err_toast_trade_not_exist')}
      style={{ paddingTop: 96, paddingHorizontal: 16 }}
    />
  );
};
