/*
 * Renders a full-width row that navigates to `SnarlowMainPage`. It names no screen, unlike the
 * link in `MemeAssets`, which asks for `MEME_MARKET`, so the page itself decides what to open
 * first.
 */
import Zap from 'lucide-react-native/icons/zap';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Link to the page of meme coins, above their list in the market tab. */
export const MemePageLink = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  return (
    <TouchableOpacity role="link" onPress={() => navigate('SnarlowMainPage')} style={style.row}>
      <Zap size={16} color={accent} />
      <Text style={style.text}>{st('meme_entry')}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * The text's `flex: 1` takes the free width and pushes the arrow to the end of the row. The height
 * is a minimum, so the row can grow with larger text.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 44,
    marginHorizontal: 16,
    marginVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  text: { flex: 1, ...font.body, color: t.accent },
}));
