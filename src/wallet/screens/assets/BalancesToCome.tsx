/*
 * The caller chooses the state through `hasFailed`; the error from `useBalancesProblem` only goes
 * to the retry view and never brings it up by itself.
 */
import { useStr } from '@/base/texts/translate';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { TryAgain } from '@/component/loading/TryAgain';
import { useBalancesProblem } from '@/wallet/balances/fullBalance';

interface Props {
  hasFailed: boolean;
  onRetry: () => void;
}

/** Skeleton of the balances, or a retry button after an error. */
export const BalancesToCome = ({ hasFailed, onRetry }: Props) => {
  const st = useStr();
  const error = useBalancesProblem();
  // Both hooks run before this return because React needs the same hook calls in each render.
  if (!hasFailed) return <SkeletonRows />;
  return (
    <TryAgain
      text={st('assets_failed')}
      error={error}
      onRetry={onRetry}
      style={{ paddingTop: 48, paddingHorizontal: 24 }}
    />
  );
};
