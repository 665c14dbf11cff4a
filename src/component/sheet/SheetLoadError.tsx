import { useStr } from '@/base/texts/translate';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { SheetScrollView } from './SheetScrollView';

/** Replaces a sheet's content that failed to load or render. */
export const SheetLoadError = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  return (
    <SheetScrollView>
      <InlineRetry text={st('view_failed')} onRetry={onRetry} style={{ padding: 24 }} />
    </SheetScrollView>
  );
};
