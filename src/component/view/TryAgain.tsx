import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from './EmptyComponent';

interface Props {
  /** What has failed, where that is no plain list. */
  text?: string;
  onRetry: () => unknown;
  showImage?: boolean;
  imageScale?: number;
  style?: StyleProp<ViewStyle>;
}

/** Stands in the place of what could not be loaded, and asks for it again. */
export const TryAgain = ({ text, onRetry, ...look }: Props) => {
  const st = useStr();
  return (
    <EmptyComponent
      text={text ?? st('list_load_failed_empty')}
      buttonText={st('common_try_again')}
      onPress={() => void onRetry()}
      {...look}
    />
  );
};
