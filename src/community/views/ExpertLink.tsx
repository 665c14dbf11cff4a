import { type StyleProp, Text, type TextStyle } from 'react-native';
import { type BotReference, publishedBot } from '@/bot/published/publishedBot';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { showErrorToast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { openExpert } from './openExpert';

interface Props {
  /** Undefined if the server omits it. */
  id?: string;
  /** The expert's bot. If `id` is missing, the expert is looked up in the bot's record. */
  bot?: BotReference;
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

/** Name with a link to the expert's page, also within cards that are links themselves. Names without a page show a message. */
export const ExpertLink = ({ id, bot, text, textStyle }: Props) => {
  const hasPage = Boolean(id ?? bot);
  return (
    <TouchableOpacity
      role={hasPage ? 'link' : 'button'}
      hitSlop={{ top: 4, bottom: 12 }}
      onPress={() => void open({ id, bot })}
      style={{ flexShrink: 1, maxWidth: '100%', alignSelf: 'flex-start' }}
    >
      <Text numberOfLines={1} style={[textStyle, hasPage && { textDecorationLine: 'underline' }]}>
        {text}
      </Text>
    </TouchableOpacity>
  );
};
