import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import { StyleSheet } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Name of the explained control, to distinguish several buttons. */
  about: string;
  tip: string;
}

/** Opens an explanation of the control next to it. For terms, use `DottedUnderlineText`. */
export const TipButton = ({ about, tip }: Props) => {
  const st = useStr();
  const { secondary } = useTheme();
  return (
    <TouchableOpacity
      aria-label={actionLabel(st('input_help'), about)}
      hitSlop={8}
      style={styles.button}
      onPress={() => showExplanation({ title: about, content: tip })}
    >
      <CircleQuestionMark size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = StyleSheet.create({
  button: { width: 30, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
});
