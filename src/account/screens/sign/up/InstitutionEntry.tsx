import Building from 'lucide-react-native/icons/building-2';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { type AppSheet, useAppSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { report } from '@/network/report/analytics';
import { institutionEmail } from './institution';

/** Tells a company how it gets an account. */
const showInstitutionSheet = (sheet: AppSheet) => {
  report('new_sign_up_click', { click_btn: 'Institution' });
  sheet.push({
    snapPoints: ['80%'],
    content: lazySheet(() => import('./InstitutionSheet'), { onClose: sheet.dismissAll }),
  });
};

/** For companies, which open an account in another way. */
export const InstitutionEntry = () => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const sheet = useAppSheet();
  if (!institutionEmail) return null;
  return (
    <TouchableOpacity onPress={() => showInstitutionSheet(sheet)} style={style.entry}>
      <Building size={20} color={theme.accent} />
      <View style={style.texts}>
        <Text style={style.title}>{st('institution_title')}</Text>
        <Text style={style.text}>{st('institution_text')}</Text>
      </View>
      <ForwardArrow size={16} color={theme.secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderRadius: 12,
    backgroundColor: t.bgSub,
  },
  texts: { flex: 1, gap: 4 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
