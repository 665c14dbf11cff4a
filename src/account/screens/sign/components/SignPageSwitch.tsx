/*
 * Shows a question with a pressable answer beside it, centered as a pair; the parent supplies both
 * texts and decides through `onPress` where the link leads.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  question: string;
  answer: string;
  onPress: () => void;
}

/** Link between the pages for sign-in and sign-up, such as "New here? Create an account". */
export const SignPageSwitch = ({ question, answer, onPress }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.line}>
      <Text style={style.question}>{question}</Text>
      <TouchableOpacity role="link" onPress={onPress} style={style.link}>
        <Text style={style.answer}>{answer}</Text>
      </TouchableOpacity>
    </View>
  );
};

/**
 * When both texts don't fit on one line, `flexWrap` moves the link below the question. `minHeight`
 * keeps the link easy to hit, even if its text is lower.
 */
const styles = createStyles((t) => ({
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    columnGap: 8,
  },
  question: { ...font.body, color: t.secondary },
  link: { minHeight: 44, justifyContent: 'center' },
  answer: { ...font.body, fontWeight: '600', color: t.link },
}));
