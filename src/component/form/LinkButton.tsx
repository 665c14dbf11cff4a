import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  onPress: () => void;
  isSubtle?: boolean;
}

/** A button that looks like a link. */
export const LinkButton = ({ text, onPress, isSubtle = false }: Props) => {
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={onPress} style={style.link}>
      <Text style={[style.text, isSubtle && style.subtleText]}>{text}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  link: { alignSelf: 'flex-start', minHeight: 44, justifyContent: 'center' },
  text: { ...font.body, color: t.link },
  // Uses the text colour, so the underline marks it as a link.
  subtleText: { color: t.secondary, textDecorationLine: 'underline' },
}));
