import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { useRetry } from '@/component/hooks/useRetry';

/** Stands for a part of a page whose code has not arrived. */
export const LoadFailed = ({ onRetry }: { onRetry: () => unknown }) => {
  const st = useStr();
  const [isTrying, tryNow] = useRetry(onRetry);
  return (
    <VButton
      text={st('list_load_failed')}
      loading={isTrying}
      onPress={() => void tryNow()}
      style={{ margin: 16 }}
    />
  );
};
