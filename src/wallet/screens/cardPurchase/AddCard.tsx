/*
 * Renders a row with a plus icon and a translated label. What a press does is left to the caller's
 * `onPress`, since the row keeps no state and doesn't navigate itself.
 */
import Plus from 'lucide-react-native/icons/plus';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

export const AddCard = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.row}>
      <Plus size={20} color={accent} />
      <Text style={style.text}>{st('quick_buy_crypto_add_card')}</Text>
    </TouchableOpacity>
  );
};

/**
 * `minHeight` instead of a fixed height, together with `flexShrink` on the text, lets a long
 * translation wrap and the row grow.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  text: { flexShrink: 1, ...font.large, color: t.accent },
}));
