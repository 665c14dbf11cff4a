import { useStr } from '@/base/texts/translate';
import { usePatience } from '@/component/hooks/usePatience';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { LoadingView } from '@/component/view/LoadingView';

/** Milliseconds after which a list that hasn't come is told as failed. It is asked for again all the while. */
const patience = 8000;

/** Stands in for a list that follows the account, until it is known. */
export const WaitingList = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  const { isLate, waitOnceMore } = usePatience(patience);
  if (!isLate) return <LoadingView size={24} style={{ paddingVertical: 48 }} />;
  const retry = () => {
    waitOnceMore();
    onRetry();
  };
  return (
    <EmptyComponent
      text={st('list_load_failed_empty')}
      buttonText={st('common_try_again')}
      onPress={retry}
      style={{ paddingVertical: 24 }}
    />
  );
};
