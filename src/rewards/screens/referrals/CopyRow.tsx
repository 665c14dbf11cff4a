/*
 * Shows a title and a text in one row, and copies the text when the row is tapped. Only the
 * displayed text is shortened: the copy and the label for screen readers use `text` in full,
 * including its protocol.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';

interface Props {
  title: string;
  text: string;
}

/** A text that is copied with a tap. */
export const CopyRow = ({ title, text }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity
      aria-label={`${title}, ${text}. ${st('rebate_copy', { name: title })}`}
      onPress={() => copyText(text)}
      style={style.row}
    >
      <Text style={style.title}>{title}</Text>
      <View style={style.end}>
        <Text numberOfLines={1} ellipsizeMode="middle" style={style.text}>
          {/* Leaves out the protocol to save space. */}
          {text.replace(/^https?:\/\//, '')}
        </Text>
        <Copy size={16} color={secondary} style={style.icon} />
      </View>
    </TouchableOpacity>
  );
};

/**
 * `end` takes the width beside the title, and within it only the text may shrink. A long link is
 * thus cut in its middle, while its beginning, its end and the icon remain visible.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 16 },
  title: { ...font.body, color: t.secondary },
  end: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  icon: { flexShrink: 0 },
  text: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
}));
