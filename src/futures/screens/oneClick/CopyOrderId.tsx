import Copy from 'lucide-react-native/icons/copy';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { copyText } from '@/component/toast/copyText';
import { Constants } from '@/platform/build/constants';

/** Shortens an id to its start and end. */
const shortened = (id: string) => (id.length > 11 ? `${id.slice(0, 4)}…${id.slice(-4)}` : id);

interface Props {
  id: string;
  /** For lists of parameters instead of cards. */
  isLarge?: boolean;
}

/** The id of a position, which support asks for. A tap copies the full id. */
export const CopyOrderId = ({ id, isLarge = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity
      aria-label={`${st('one_click_copy_id')}, ${shortened(id)}`}
      hitSlop={{ top: 14, bottom: 14, left: 8, right: 8 }}
      onPress={() => copyText(id)}
      style={style.line}
    >
      <ShrinkingText style={[style.text, isLarge && style.large]}>{shortened(id)}</ShrinkingText>
      <Copy size={isLarge ? 16 : 12} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  large: { ...font.body, fontWeight: Constants.bold },
}));
