import CircleAlert from 'lucide-react-native/icons/circle-alert';
import { Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** What the user must know before they go on. */
export const WarningBox = ({ title, children }: { title: string; children: string }) => {
  const style = useStyle(styles);
  const { colorWarning } = useTheme();
  return (
    <View style={style.box}>
      <CircleAlert size={20} color={colorWarning} />
      <View style={style.words}>
        <Text style={[style.text, style.title]}>{title}</Text>
        <Text style={style.text}>{children}</Text>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    gap: 12,
    padding: 12,
    borderRadius: 8,
    backgroundColor: `${t.colorWarning}1A`,
  },
  words: { flex: 1, gap: 2 },
  text: { fontSize: 12, lineHeight: 18, color: t.colorWarning },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
}));
