import { useStr } from '@/base/texts/translate';
import { TryAgain } from '@/component/loading/TryAgain';

/** Stands in a sheet whose content could not be loaded or drawn. */
export const SheetProblem = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  return <TryAgain text={st('view_failed')} onRetry={onRetry} style={{ padding: 24 }} />;
};
