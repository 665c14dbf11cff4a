/*
 * Shows a title and a text in the warning color beside an icon, in a box with the notice
 * background.
 */
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/**
 * `children` is limited to a string because it is rendered inside a `Text`.
 */
export const WarningBox = ({ title, children }: { title: string; children: string }) => {
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  return (
    <View style={style.box}>
      <CircleAlert size={20} color={colorWarning} />
      <View style={style.texts}>
        <Text style={[style.text, style.title]}>{title}</Text>
        <Text style={style.text}>{children}</Text>
      </View>
    </View>
  );
};

/**
 * `texts` takes the width that the icon leaves, so long texts wrap. `title` follows `text` in the
 * style array, so its font values win.
 */
const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    gap: 12,
    padding: 12,
    borderRadius: corner.control,
    backgroundColor: t.notice,
  },
  texts: { flex: 1, gap: 2 },
  text: { ...font.label, color: t.colorWarning },
  title: { ...font.body, fontWeight: '600' },
}));
