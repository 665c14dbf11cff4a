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
  /** False if this page has replaced the verification page, as it does when the user turns on biometrics. */
  isVerificationPageBelow: boolean;
  /** Repeats the check. */
  retry: () => void;
  /** Cancels the verification. Only set if the user can't verify in another way. */
  cancel?: () => void;
  /** Starts a verification by codes. Undefined if the verification page below has fields for them. */
  startWithCodes?: () => void;
}

/** Shown after a biometric or passcode check has failed. The user can repeat or leave it. */
export const BiometricCheckFailed = ({
  type,
  message,
  isVerificationPageBelow,
  retry,
  cancel,
  startWithCodes,
}: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const navigation = useNavigation();
  // Leaving by a swipe wouldn't call `cancel`.
  useEffect(() => navigation.setOptions({ gestureEnabled: false }), [navigation]);

  const leave = () => {
    cancel?.();
    goBack();
  };
  const chooseAnotherWay = () => {
    goBack();
    startWithCodes?.();
  };
  useEffectOnce(() =>
    onBackButton(() => {
      leave();
      return true;
    }),
  );
  const tryAgain = () => {
    if (isVerificationPageBelow) goBack();
    retry();
  };
  return (
    <View style={[style.page, { paddingTop: top + 72, paddingBottom: bottom + 24 }]}>
      <ErrorText style={style.message}>{message}</ErrorText>
      <TouchableOpacity aria-label={st('common_try_again')} onPress={tryAgain} style={style.retryIcon}>
        {getVerifyIcon(type, { size: 56, strokeWidth: 1.5, color: accent })}
      </TouchableOpacity>
      <View style={style.center}>
        <Text aria-hidden style={style.hint}>
          {st('biometrics_tap_to_retry')}
        </Text>
      </View>
      <View style={style.links}>
        {cancel ? (
          <LinkButton text={st('button_cancel')} onPress={leave} />
        ) : (
          <LinkButton text={st('verify_other_way')} onPress={chooseAnotherWay} />
        )}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, alignItems: 'center', paddingHorizontal: 32, backgroundColor: t.bg },
  message: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  retryIcon: {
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
