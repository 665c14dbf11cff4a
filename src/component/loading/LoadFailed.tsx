import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';

/** Stands for a part of a page whose code has not arrived. */
export const LoadFailed = ({ onRetry }: { onRetry: () => void }) => (
  <VButton text={useStr()('list_load_failed')} onPress={onRetry} style={{ margin: 16 }} />
);
