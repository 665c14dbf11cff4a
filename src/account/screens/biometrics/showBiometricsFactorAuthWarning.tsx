import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { FactorAuthView } from '@/account/screens/guides/FactorAuthView';
import type { SignNavigation } from '@/account/state/signNavigation';
import { SafeVerifyType, type useBioBindData } from '@/account/state/useBioBindData';
import type { Translate } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { Constants } from '@/platform/build/constants';

type SecondFactorOffer = NonNullable<ReturnType<typeof useBioBindData>>;

interface WarningOptions {
  str: Translate;
  /** Second factors that the user can add. */
  bindData: SecondFactorOffer;
  /** Not used: the pages open through the global navigation. */
  navigation?: SignNavigation;
  /** Called when the user opens the page to add a factor. */
  onContinue?: () => void;
  /** Called when the user cancels. */
  onAbort?: () => void;
  /** Opened from a trading page, for analytics. */
  isTrade?: boolean;
}

/** The Dunra edition supports only the authenticator. */
const availableOffer = (offer: SecondFactorOffer, str: Translate): SecondFactorOffer =>
  Constants.isDunra
    ? { ...offer, bindData: [{ name: str('bind_otp_radio_title'), key: SafeVerifyType.otp }] }
    : offer;

/** Explains that biometrics require a second factor, and opens the page to add one. `sensor`: on iOS, "FaceID" or "TouchID". */
export const showBiometricsFactorAuthWarning = (
  { str, bindData, onContinue, onAbort, ...options }: WarningOptions,
  sensor?: string,
) => {
  const feature = BiometryUtils.getTypeName(str, sensor) || str('biometrics_fingerprint');
  showDialog(presentInSheet(), ({ answerWith }) => (
    <SheetScrollView contentContainerStyle={{ padding: 24, paddingTop: 8 }}>
      <FactorAuthView
        {...options}
        str={str}
        bindData={availableOffer(bindData, str)}
        onContinue={answerWith(() => onContinue?.())}
        onAbort={answerWith(() => onAbort?.())}
        isBiometrics
        titleText={str('biometrics_auth_enable_hint_title', { feature })}
        contentText={str('biometrics_auth_enable_hint_content', { feature })}
      />
    </SheetScrollView>
  ));
};
