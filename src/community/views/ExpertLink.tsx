import { type StyleProp, Text, type TextStyle } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Nothing where the servers don't tell whose name it is. */
  id?: string;
  text: string;
  textStyle: StyleProp<TextStyle>;
}

/** An expert's name, which leads to them, also from within a card that leads elsewhere. */
export const ExpertLink = ({ id, text, textStyle }: Props) => {
  const name = (
    <Text numberOfLines={1} style={[textStyle, Boolean(id) && { textDecorationLine: 'underline' }]}>
      {text}
    </Text>
  );
  if (!id) return name;
  return (
    <TouchableOpacity
      role="link"
      hitSlop={{ top: 4, bottom: 12 }}
      onPress={() => navigate('KolPage', { kolUserId: id })}
      style={{ flexShrink: 1, maxWidth: '100%', alignSelf: 'flex-start' }}
    >
      {name}
    </TouchableOpacity>
  );
};
