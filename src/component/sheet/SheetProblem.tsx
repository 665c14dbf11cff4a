import { useStr } from '@/base/texts/translate';
import { TryAgain } from '@/component/loading/TryAgain';

/** Replaces a sheet's content that failed to load or render. */
export const SheetProblem = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  return <TryAgain text={st('view_failed')} onRetry={onRetry} style={{ padding: 24 }} />;
};
