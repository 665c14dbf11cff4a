import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getVerifyIcon } from '@/account/screens/passkey/getVerifyIcon';
import type { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { ErrorText } from '@/component/text/ErrorText';
import { onBackButton } from '@/platform/page/backButton';

interface Props {
  type: BiometricType;
  message: string;
  /** The check belongs to binding the key: there is no page with codes to go back to. */
  isBinding: boolean;
  /** Asks the phone again. */
  retry: () => void;
  /** Ends the verification; without it, the user goes back to confirming in another way. */
  cancel?: () => void;
}

/** The phone has not recognised its user, who can try again or leave it. */
export const FailedCheck = ({ type, message, isBinding, retry, cancel }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const navigation = useNavigation();
  // A swipe would leave the verification waiting.
  useEffect(() => navigation.setOptions({ gestureEnabled: false }), [navigation]);

  const leave = () => {
    cancel?.();
    goBack();
  };
  useEffectOnce(() =>
    onBackButton(() => {
      leave();
      return true;
    }),
  );
  const tryAgain = () => {
    // The check goes on from the page below, which closes itself in the end.
    if (!isBinding) goBack();
    retry();
  };
  return (
    <View style={[style.page, { paddingTop: top + 72, paddingBottom: bottom + 24 }]}>
      <ErrorText style={style.message}>{message}</ErrorText>
      <TouchableOpacity aria-label={st('common_try_again')} onPress={tryAgain} style={style.picture}>
        {getVerifyIcon(type, { size: 56, strokeWidth: 1.5, color: accent })}
      </TouchableOpacity>
      <View style={style.center}>
        <Text aria-hidden style={style.hint}>
          {st('biometrics_tap_to_retry')}
        </Text>
      </View>
      <View style={style.links}>
        <LinkButton text={cancel ? st('button_cancel') : st('verify_other_way')} onPress={leave} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, alignItems: 'center', paddingHorizontal: 32, backgroundColor: t.bg },
  message: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  picture: {
    marginTop: 48,
    width: 128,
    height: 128,
    borderRadius: 64,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.bgSub,
  },
  links: { flexDirection: 'row' },
  center: { flex: 1, paddingTop: 16 },
  hint: { ...font.body, textAlign: 'center', color: t.secondary },
}));
