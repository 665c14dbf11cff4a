import { useStr } from '@/base/texts/translate';
import type { useCardPayment } from '@/card/payments/useCardPayment';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';

/** Stands in for a payment that isn't there yet, or that there is none of. */
export const PaymentToCome = (asked: Omit<ReturnType<typeof useCardPayment>, 'payment'>) => {
  const st = useStr();
  const { isLoading, error, refetch } = asked;
  if (isLoading || error) return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />;
  return (
    <EmptyComponent
      text={st('err_toast_trade_not_exist')}
      style={{ paddingTop: 96, paddingHorizontal: 16 }}
    />
  );
};
