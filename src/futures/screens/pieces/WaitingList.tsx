import { useEffect, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { LoadingView } from '@/component/view/LoadingView';

/** Milliseconds after which a list that hasn't come is told as failed. It is asked for again all the while. */
const patience = 8000;

/** Stands in for a list that follows the account, until it is known. */
export const WaitingList = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    if (isLate) return;
    const timer = setTimeout(() => setLate(true), patience);
    return () => clearTimeout(timer);
  }, [isLate]);
  if (!isLate) return <LoadingView size={24} style={{ paddingVertical: 48 }} />;
  const retry = () => {
    setLate(false);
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
