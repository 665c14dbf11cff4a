/*
 * Shows guests an icon, a heading, an optional reason and three choices: sign in, register or
 * later. The view neither navigates nor closes its sheet, it only reports the choice through its
 * callbacks. In `askToSignIn`, these callbacks dismiss all sheets first and then open the chosen
 * page, so a new caller has to take care of both steps as well.
 */
import UserRound from 'lucide-react-native/icons/user-round';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { Constants } from '@/platform/build/constants';

interface Props {
  /** What the user can do after signing in. */
  subTitle?: string;
  /**
   * Must also close the sheet, as nothing here does. The same holds for the other two callbacks.
   */
  onSignIn: () => void;
  onRegister: () => void;
  /**
   * Called by the "later" button only. This view doesn't notice when the sheet is dismissed in
   * another way.
   */
  onCancel: () => void;
}

/** Content of a sheet that asks guests to sign in or register. */
export const LoginRegisterView = ({ subTitle, onSignIn, onRegister, onCancel }: Props) => {
  const st = useStr();
  const theme = useTheme();
  const style = useStyle(styles);
  return (
    <SheetScrollView contentContainerStyle={style.sheet}>
      <View style={style.body}>
        <View style={style.icon}>
          <UserRound size={24} color={theme.accent} />
        </View>
        <Text role="heading" style={style.title}>
          {st('login_register_title')}
        </Text>
        {subTitle !== undefined && <Text style={style.text}>{subTitle}</Text>}
      </View>
      <VButton block type={VButtonType.primary} text={st('word_sign_in')} onPress={onSignIn} />
      <VButton block text={st('login_register_sign_up')} onPress={onRegister} />
      <TouchableOpacity role="button" onPress={onCancel} style={style.cancel}>
        <Text style={style.cancelText}>{st('login_register_later')}</Text>
      </TouchableOpacity>
    </SheetScrollView>
  );
};

/**
 * The icon's radius of 28 is half of its size of 56, which makes it a circle. The bottom padding
 * keeps the last button clear of the bottom edge, and its minimum height of 44 makes the plain
 * text easy to hit.
 */
const styles = createStyles((t) => ({
  sheet: { gap: 12, paddingHorizontal: 16, paddingBottom: Constants.bottomOffset },
  body: { alignItems: 'center', gap: 8, paddingVertical: 16 },
  icon: {
    width: 56,
    height: 56,
    marginBottom: 8,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.isDark ? t.divider : t.bgSub,
  },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
  cancel: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
  cancelText: { fontSize: 14, color: t.secondary },
}));
