/*
 * Offers a sign-in two ways on from the current code: biometrics or one other type of code.
 * Pressing a row closes the sheets and then runs the callback of that row. The view keeps no
 * state, so the callbacks carry out the switch, and closing the sheet by its title bar runs
 * neither.
 */
import Fingerprint from 'lucide-react-native/icons/fingerprint-pattern';
import MessageSquareMore from 'lucide-react-native/icons/message-square-more';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

interface Props {
  /** The alternative to the current code, besides biometrics. */
  other: 'sms_code' | 'verify_otp';
  onBiometrics: () => void;
  onOther: () => void;
}

/** Selects another verification method for a sign-in. */
export const SignInAuthChooseView = ({ other, onBiometrics, onOther }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const isSms = other === 'sms_code';
  // Biometrics have no condition here, so the caller must open this view only if they can be used.
  // `SwitchableVerifyCodeItem` checks that first.
  const methods = [
    { Icon: Fingerprint, text: st('verify_use_biometrics'), select: onBiometrics },
    {
      Icon: isSms ? MessageSquareMore : ShieldCheck,
      text: isSms ? st('verify_use_sms') : st('verify_use_authenticator'),
      select: onOther,
    },
  ];
  return (
    <SheetContentWrap
      title={st('verify_choose_way')}
      onClose={appSheet.dismissAll}
      content={
        <View>
          {methods.map(({ Icon, text, select }) => (
            <TouchableOpacity
              key={text}
              style={style.method}
              onPress={() => {
                // Closing comes before the callback, because `dismissAll` called afterwards would
                // also close a sheet that the callback opens.
                appSheet.dismissAll();
                select();
              }}
            >
              <Icon size={24} color={theme.accent} />
              <Text style={style.text}>{text}</Text>
            </TouchableOpacity>
          ))}
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  method: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 16 },
  text: { flex: 1, ...font.large, color: t.accent },
}));
