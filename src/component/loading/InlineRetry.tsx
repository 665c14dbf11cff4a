import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useRetry } from '@/component/hooks/useRetry';
import { EmptyComponent } from './EmptyComponent';
import { errorReason } from './errorReason';

interface Props {
  /** Error text, if the default doesn't fit. */
  text?: string;
  /** Used to show the reason. */
  error?: unknown;
  onRetry: () => unknown;
  showImage?: boolean;
  imageScale?: number;
  style?: StyleProp<ViewStyle>;
}

/** Replaces content that failed to load, with a retry button. */
export const InlineRetry = ({ text, error, onRetry, ...appearance }: Props) => {
  const st = useStr();
  const [isRetrying, retry] = useRetry(onRetry);
  return (
    <EmptyComponent
      text={text ?? st('list_load_failed_empty')}
      reason={errorReason(error, st)}
      buttonText={st('common_try_again')}
      onPress={() => void retry()}
      isBusy={isRetrying}
      {...appearance}
    />
  );
};
