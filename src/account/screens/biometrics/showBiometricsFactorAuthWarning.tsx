import { View } from 'react-native';
import type { Translate } from '@/base/texts/translate';
import { createStyles } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { destroy } from '@/component/alert/commonAlert';
import { ShowRootSheet } from '@/component/alert/ShowRootSheet';
import { Constants } from '@/platform/constants';
import { BiometryUtils } from '../../deviceKeys/BiometryUtils';
import type { SignNavigation } from '../../state/signNavigation';
import { SafeVerifyType, type useBioBindData } from '../../state/useBioBindData';
import { FactorAuthView } from '../guides/FactorAuthView';

type Offer = NonNullable<ReturnType<typeof useBioBindData>>;

interface Warning {
  str: Translate;
  theme: Theme;
  /** The second factors that the user can add. */
  bindData: Offer;
  navigation?: SignNavigation;
  onContinue?: () => void;
  onAbort?: () => void;
  isTrade?: boolean;
}

/** The sister edition knows the authenticator only. */
const offerOf = (offer: Offer, str: Translate): Offer =>
  Constants.isDunra
    ? { ...offer, bindData: [{ name: str('bind_otp_radio_title'), key: SafeVerifyType.otp }] }
    : offer;

/** Tells that the account needs a second factor before this phone can stand for it, and leads to adding one. */
export const showBiometricsFactorAuthWarning = (
  { str, theme, bindData, onContinue, onAbort, ...place }: Warning,
  sensor?: string,
) => {
  const feature = BiometryUtils.getTypeName(str, sensor);
  destroy();
  ShowRootSheet({
    theme,
    snapPoints: [360],
    ContentFC: ({ onDismiss }) => {
      const closing = (action?: () => void) => () => {
        onDismiss();
        action?.();
      };
      return (
        <View style={styles(theme).sheet}>
          <FactorAuthView
            {...place}
            str={str}
            bindData={offerOf(bindData, str)}
            onContinue={closing(onContinue)}
            onAbort={closing(onAbort)}
            isBiometrics
            titleText={str('biometrics_auth_enable_hint_title', { feature })}
            contentText={str('biometrics_auth_enable_hint_content', { feature })}
          />
        </View>
      );
    },
  });
};

const styles = createStyles((t) => ({
  sheet: { flex: 1, padding: 24, paddingTop: 8, backgroundColor: t.card },
}));
