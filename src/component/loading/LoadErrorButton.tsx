import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { useRetry } from '@/component/hooks/useRetry';

/** Replaces a part of a page whose code or data failed to load. */
export const LoadErrorButton = ({ onRetry }: { onRetry: () => unknown }) => {
  const st = useStr();
  const [isRetrying, retry] = useRetry(onRetry);
  return (
    <VButton
      text={st('list_load_failed')}
      loading={isRetrying}
      onPress={() => void retry()}
      style={{ margin: 16 }}
    />
  );
};
