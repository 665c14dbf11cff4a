import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { GhostRows } from '@/component/list/GhostRows';

interface Props {
  hasFailed: boolean;
  onRetry: () => void;
}

/** Stands where balances will be, or offers to ask for them again. */
export const BalancesToCome = ({ hasFailed, onRetry }: Props) => {
  const st = useStr();
  if (!hasFailed) return <GhostRows />;
  return (
    <EmptyComponent
      text={st('assets_failed')}
      buttonText={st('common_try_again')}
      onPress={onRetry}
      style={{ paddingTop: 48, paddingHorizontal: 24 }}
    />
  );
};
