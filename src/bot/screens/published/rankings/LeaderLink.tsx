import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type Named, publishedBot } from '@/bot/published/publishedBot';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { showErrorToast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';

/** Rankings name leaders, and only the bot's own record says who that is. */
const openLeader = async (bot: Named) => {
  try {
    const owner = (await queries.fetch(publishedBot(bot)))?.owner;
    if (owner) navigate('KolPage', { kolUserId: owner });
  } catch (error) {
    showErrorToast(error);
  }
};

interface Props {
  bot: Named;
  leader: string;
}

/** Whose bot it is; leads to that expert, also from within a row that leads elsewhere. */
export const LeaderLink = ({ bot, leader }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity
      role="link"
      hitSlop={{ top: 4, bottom: 12 }}
      onPress={() => void openLeader(bot)}
      style={style.link}
    >
      <Text numberOfLines={1} style={style.text}>
        {st('copy_list_by', { name: leader })}
      </Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  link: { flexShrink: 1 },
  text: { ...font.label, color: t.secondary, textDecorationLine: 'underline' },
}));
