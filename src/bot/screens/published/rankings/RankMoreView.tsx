import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { report } from '@/network/report/analytics';
import type { TradeBotRankType } from './routes';

interface Props {
  screen: (typeof TradeBotRankType)[keyof typeof TradeBotRankType];
}

/** Leads from the first rows of a ranking to all of them. */
export const RankMoreView = ({ screen }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const open = () => {
    report('app_leaderboad_show_more_click', { value: screen });
    navigate('BotRankPage', { screen });
  };
  return (
    <TouchableOpacity role="link" onPress={open} style={style.more}>
      <Text style={style.text}>{st('view_more')}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  more: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
