/*
 * Shows a card that offers sign-in by face or fingerprint, as the content of a centered sheet.
 * Both buttons dismiss the sheet, and the primary one then opens the `BiometricsAuth` page, where
 * the user turns the feature on. The card itself changes no setting.
 */
import { Text, View } from 'react-native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { KeyPicture } from '@/account/screens/biometrics/KeyPicture';
import type { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { useAppCenterSheet } from '@/component/sheet/centerSheet';

interface Props {
  /**
   * Only the type of `navigate` is imported, so the caller has to supply the function.
   */
  navigate: typeof navigate;
  /** "FaceID" or "TouchID", where the phone tells. */
  sensor?: string;
}

/** Offers to sign in and confirm with the user's face or finger from now on. */
export const BiometricsAuthEnableView = ({ navigate: open, sensor }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const sheet = useAppCenterSheet();
  // Dismisses the sheet before navigating, so that it doesn't stay above the page that opens.
  const turnOn = () => {
    sheet.dismiss();
    open('BiometricsAuth');
  };
  // Only the exact value "FaceID" gives the face picture. "TouchID" and an undefined `sensor` both
  // give the fingerprint.
  return (
    <View style={style.card}>
      <View style={style.picture}>
        <KeyPicture type={sensor === 'FaceID' ? 'FaceId' : 'TouchId'} size={48} color={accent} />
      </View>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {st('biometrics_about_title')}
      </Text>
      <Text style={style.text}>
        {st('biometrics_about_text', { feature: BiometryUtils.getTypeName(st, sensor) })}
      </Text>
      <VButton type={VButtonType.primary} text={st('biometrics_auth_goto_setting')} onPress={turnOn} />
      <VButton text={st('update_later')} onPress={sheet.dismiss} />
    </View>
  );
};

/**
 * The text's margin of 8 adds to the card's gap of 12, which leaves 20 above the first button.
 */
const styles = createStyles((t) => ({
  card: { padding: 24, gap: 12 },
  picture: { alignItems: 'center' },
  title: { fontSize: 20, lineHeight: 28, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { marginBottom: 8, fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
