import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorText } from '@/component/text/ErrorText';

interface Props {
  onRetry: () => unknown;
  style?: StyleProp<ViewStyle>;
}

/** Stands among what is known, in the place of what could not be loaded, and asks for it again. */
export const FailedLine = ({ onRetry, style }: Props) => {
  const st = useStr();
  const own = useStyle(styles);
  return (
    <TouchableOpacity hitSlop={12} onPress={() => void onRetry()} style={[own.place, style]}>
      <ErrorText style={own.text}>{st('list_load_failed')}</ErrorText>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  place: { flexShrink: 1 },
  text: { ...font.body, color: t.secondary, textAlign: 'center' },
}));
