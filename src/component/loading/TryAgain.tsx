import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useRetry } from '@/component/hooks/useRetry';
import { EmptyComponent } from './EmptyComponent';
import { errorReason } from './errorReason';

interface Props {
  /** What has failed, where that is no plain list. */
  text?: string;
  /** Tells why. */
  error?: unknown;
  onRetry: () => unknown;
  showImage?: boolean;
  imageScale?: number;
  style?: StyleProp<ViewStyle>;
}

/** Stands in the place of what could not be loaded, and asks for it again. */
export const TryAgain = ({ text, error, onRetry, ...look }: Props) => {
  const st = useStr();
  const [isTrying, tryNow] = useRetry(onRetry);
  return (
    <EmptyComponent
      text={text ?? st('list_load_failed_empty')}
      why={errorReason(error, st)}
      buttonText={st('common_try_again')}
      onPress={() => void tryNow()}
      isBusy={isTrying}
      {...look}
    />
  );
};
