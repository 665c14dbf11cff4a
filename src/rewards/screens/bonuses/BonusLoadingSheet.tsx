/*
 * Fills a sheet frame with either a spinner or a retry prompt, so the sheet can already be closed
 * before its content exists. `isLoading` alone decides between them, which hides an earlier
 * `error` while a retry is running.
 */
import { useStr } from '@/base/texts/translate';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { LoadingView } from '@/component/loading/LoadingView';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  title: string;
  isLoading: boolean;
  error?: unknown;
  onRetry: () => unknown;
  onClose: () => void;
}

/** Shown while a sheet for a bonus is loading, and after an error. */
export const BonusLoadingSheet = ({ title, isLoading, error, onRetry, onClose }: Props) => {
  const st = useStr();
  return (
    <SheetFrame title={title} onClose={onClose}>
      {isLoading ? (
        <LoadingView size={32} />
      ) : (
        <InlineRetry text={st('network_error_retry_later')} error={error} onRetry={onRetry} />
      )}
    </SheetFrame>
  );
};
