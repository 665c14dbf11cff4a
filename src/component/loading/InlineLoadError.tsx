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

/** Stands among what is known, in the place of what could not be loaded, and asks for it again. */
export const InlineLoadError = ({ onRetry, style }: Props) => {
  const st = useStr();
  const own = useStyle(styles);
  const [isTrying, tryNow] = useRetry(onRetry);
  return (
    <TouchableOpacity
      disabled={isTrying}
      aria-busy={isTrying}
      hitSlop={12}
      onPress={() => void tryNow()}
      style={[own.place, style]}
    >
      {isTrying ? (
        <LoadingRing size={16} />
      ) : (
        <ErrorText style={own.text}>{st('list_load_failed')}</ErrorText>
      )}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  place: { flexShrink: 1 },
  text: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
