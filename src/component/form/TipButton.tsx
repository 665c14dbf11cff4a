import { Text, View } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { useStr } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { whose } from '@/component/button/whose';

interface Props {
  theme: Theme;
  /** What it explains, as the page calls it: there can be several such buttons. */
  about: string;
  tip: string;
}

/** Explains the field beside it. */
export const TipButton = ({ theme, about, tip }: Props) => {
  const st = useStr();
  const own = styles(theme);
  return (
    <TouchableOpacity
      aria-label={whose(st('input_help'), about)}
      hitSlop={8}
      style={own.button}
      onPress={() => showExplanation({ content: tip })}
    >
      <View style={own.circle}>
        <Text style={own.mark}>?</Text>
      </View>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: { width: 30, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  circle: {
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.divider,
  },
  mark: { fontSize: 12, color: t.secondary },
}));
