import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '../view/EmptyComponent';

/** Stands in a sheet whose content could not be loaded or drawn. */
export const SheetProblem = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  return (
    <EmptyComponent
      text={st('view_failed')}
      buttonText={st('common_try_again')}
      onPress={onRetry}
      style={{ padding: 24 }}
    />
  );
};
