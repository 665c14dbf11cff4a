import { type StyleProp, Text, type TextStyle } from 'react-native';
import { type Named, publishedBot } from '@/bot/published/publishedBot';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { showErrorToast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { openExpert } from './openExpert';

interface Props {
  /** Nothing where the servers don't tell whose name it is. */
  id?: string;
  /** The expert's bot, where only its own record says who that is. */
  bot?: Named;
  text: string;
  textStyle: StyleProp<TextStyle>;
}

const open = async ({ id, bot }: Pick<Props, 'id' | 'bot'>) => {
  try {
    const kolUserId = id ?? (bot && (await queries.fetch(publishedBot(bot)))?.owner);
    openExpert(kolUserId);
  } catch (error) {
    showErrorToast(error);
  }
};

/** An expert's name, which leads to them, also from within a card that leads elsewhere; others say that they have no page. */
export const ExpertLink = ({ id, bot, text, textStyle }: Props) => {
  const leadsOn = Boolean(id ?? bot);
  return (
    <TouchableOpacity
      role={leadsOn ? 'link' : 'button'}
      hitSlop={{ top: 4, bottom: 12 }}
      onPress={() => void open({ id, bot })}
      style={{ flexShrink: 1, maxWidth: '100%', alignSelf: 'flex-start' }}
    >
      <Text numberOfLines={1} style={[textStyle, leadsOn && { textDecorationLine: 'underline' }]}>
        {text}
      </Text>
    </TouchableOpacity>
  );
};
