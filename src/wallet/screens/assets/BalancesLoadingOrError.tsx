import { useStr } from '@/base/texts/translate';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { useBalancesError } from '@/wallet/balances/fullBalance';

interface Props {
  /** The request has failed, or its response lacks the account. Otherwise, the balances are still loading. */
  hasFailed: boolean;
  onRetry: () => void;
}

/** Skeleton of the balances, or a retry button after an error. */
export const BalancesLoadingOrError = ({ hasFailed, onRetry }: Props) => {
  const st = useStr();
  const error = useBalancesError();
  if (!hasFailed) return <SkeletonRows />;
  return (
    <InlineRetry
      text={st('assets_failed')}
      error={error}
      onRetry={onRetry}
      style={{ paddingTop: 48, paddingHorizontal: 24 }}
    />
  );
};
