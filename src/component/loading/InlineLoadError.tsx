/*
 * Shows a short error text that is itself the button for trying again. A tap runs the caller's
 * `onRetry` through `useRetry`, whose busy flag swaps the text for a small ring and disables the
 * touch area.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useRetry } from '@/component/hooks/useRetry';
import { ErrorText } from '@/component/text/ErrorText';
import { LoadingRing } from './LoadingRing';

interface Props {
  onRetry: () => unknown;
  style?: StyleProp<ViewStyle>;
}

/** Replaces a value that failed to load, with a retry on tap. */
export const InlineLoadError = ({ onRetry, style }: Props) => {
  const st = useStr();
  const defaultStyle = useStyle(styles);
  // While `isRetrying` is true the touch area is disabled, so further taps can't start a second
  // retry beside the running one.
  const [isRetrying, retry] = useRetry(onRetry);
  return (
    <TouchableOpacity
      disabled={isRetrying}
      aria-busy={isRetrying}
      hitSlop={12}
      onPress={() => void retry()}
      style={[defaultStyle.container, style]}
    >
      {isRetrying ? (
        <LoadingRing size={16} />
      ) : (
        <ErrorText style={defaultStyle.text}>{st('list_load_failed')}</ErrorText>
      )}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  container: { flexShrink: 1 },
  text: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
