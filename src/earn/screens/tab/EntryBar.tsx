import { ScrollView, Text } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { isBuilt } from '@/base/route/names';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { entries } from './entries';

/** The user's own pages of the tab, in a row that scrolls. */
export const EntryBar = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  const shown = entries.filter(({ page }) => isBuilt(page));
  if (!isSignedIn || !shown.length) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={style.bar}
      contentContainerStyle={style.row}
    >
      {shown.map(({ page, title, icon: Icon }) => (
        <TouchableOpacity key={page} role="link" onPress={() => navigate(page)} style={style.entry}>
          <Icon size={16} color={accent} />
          <Text style={style.title}>{st(title)}</Text>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  bar: { flexGrow: 0 },
  row: { gap: 8, paddingHorizontal: 16, paddingBottom: 8 },
  entry: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 8,
    backgroundColor: t.fill,
  },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '600', color: t.accent },
}));
