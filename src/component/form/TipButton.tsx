import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Name of the explained field, to distinguish several buttons. */
  about: string;
  tip: string;
}

/** Opens an explanation of the field next to it. */
export const TipButton = ({ about, tip }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity
      aria-label={actionLabel(st('input_help'), about)}
      hitSlop={8}
      style={style.button}
      onPress={() => showExplanation({ title: about, content: tip })}
    >
      <View style={style.circle}>
        <Text style={style.mark}>?</Text>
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
