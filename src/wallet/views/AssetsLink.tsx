/*
 * Renders the title of the assets page as a link to it, with an arrow and, if the caller passes
 * one, a balance that is already formatted.
 */
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

/** Opens the assets page. `value`: formatted total balance, shown after the title. */
export const AssetsLink = ({ value = '' }: { value?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // While `value` is left out or `undefined`, its default is an empty string, so the text ends in
  // a space that `trim` removes: "Assets " becomes "Assets", and the gap before the arrow stays at
  // 2.
  return (
    <TouchableOpacity hitSlop={12} onPress={() => navigate('AccountPageV2')} style={style.link}>
      <Text style={style.title}>{`${st('assets_title')} ${value}`.trim()}</Text>
      <ForwardArrow size={14} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  link: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  title: { ...font.body, color: t.secondary },
}));
