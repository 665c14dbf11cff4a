import { Text, View } from 'react-native';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { useStr } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/** Explains the field beside it. */
export const TipButton = ({ theme, tip }: { theme: Theme; tip: string }) => {
  const st = useStr();
  const own = styles(theme);
  return (
    <TouchableOpacity
      aria-label={st('input_help')}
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
