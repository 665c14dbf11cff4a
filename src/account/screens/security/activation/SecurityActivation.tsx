import Headphones from 'lucide-react-native/icons/headphones';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import type { ComponentProps } from 'react';
import { canApplyForLevelOne, KycState, kycStateOf } from '@/account/kyc/kycState';
import { useKycPageData } from '@/account/screens/identity/level/useKycPageData';
import { useLevelTwo } from '@/account/screens/identity/level/useLevelTwo';
import { useAccountInfo } from '@/account/state/accountHooks';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { AccountSecurityBind } from '@/account/views/AccountSecurityBind';
import { hasSecondFactor, isVerifiedForWithdrawal, setClickActive } from '@/account/views/securityItems';
import { VerifyGuideInfo } from '@/account/views/VerifyGuideInfo';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { NavigationRight } from '@/component/header/navigationParts';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/build/constants';
import { VerifyStep } from './VerifyStep';

/** The Dunra edition offers support by email only. */
const openSupport = () => {
  if (Constants.isDunra) navigate('link', { url: `mailto:${Constants.getCustomerServiceEmail()}` });
  else navigate('SupportPage');
};

/** Support button for a page's header. */
const SupportButton = () => {
  const st = useStr();
  const { accent } = useTheme();
  return (
    <NavigationRight
      icon={<Headphones size={20} color={accent} />}
      label={st('dw_warning_contact')}
      onPress={openSupport}
    />
  );
};

/**
 * A button that is dark in light mode, and white in dark mode. The caller sets this background with `style`. `disabled` only makes
 * the button grey: it stays pressable, so that the page can explain what is missing.
 */
export const DarkButton = ({
  style,
  textStyle,
  disabled: isGrey,
  ...button
}: ComponentProps<typeof VButton>) => {
  const theme = useTheme();
  return (
    <VButton
      {...button}
      style={isGrey ? [style, { backgroundColor: theme.fill }] : style}
      textStyle={isGrey ? [textStyle, { color: theme.secondary }] : [{ color: theme.onAccent }, textStyle]}
    />
  );
};

/** Guides users to their first withdrawal: first identity verification, then security settings. */
export default function SecurityActivation() {
  // `kyc2From` names the calling page, for analytics.
  const { kyc2From = 'withdraw' } = useParams('SecurityActivation') ?? {};
  const st = useStr();
  const { accent } = useTheme();
  const account = useAccountInfo();
  const { kycData, ...loadingState } = useKycPageData('security_activation');
  const startLevelTwo = useLevelTwo(kycData, { kyc2From });
  const title = st('security_activation_title');
  if (!kycData)
    return (
      <AccountFormPage title={title} right={<SupportButton />}>
        <PageLoadingOrError {...loadingState} />
      </AccountFormPage>
    );

  const state = kycStateOf(kycData);
  // Level 1 is a form for personal data, level 2 a check of documents. Users can start with either, so some can still fill in the
  // form while their documents are under review.
  const canFillInForm = canApplyForLevelOne(kycData);
  const mustWaitForReview = state === KycState.review && !canFillInForm;
  const verify = () => {
    if (canFillInForm) navigate('KYC_LEVEL_ONE_APPLY', { kyc2From });
    else if (mustWaitForReview) toast(st('kyc_state_review_text'));
    // This page explains why verification failed and how to continue.
    else if (state === KycState.failed) navigate('KycResultPage');
    else startLevelTwo();
  };
  const finish = () => {
    if (!hasSecondFactor(account)) {
      toast(st('security_activation_two_text'));
      return;
    }
    setClickActive(account.userId);
    goBack();
  };

  const isSecondStep = isVerifiedForWithdrawal(account, kycData);
  return (
    <AccountFormPage
      title={title}
      right={<SupportButton />}
      footer={
        <DarkButton
          text={st(isSecondStep ? 'word_done' : 'account_kyc_go_certify')}
          disabled={isSecondStep ? !hasSecondFactor(account) : mustWaitForReview}
          onPress={isSecondStep ? finish : verify}
          style={{ backgroundColor: accent }}
        />
      }
    >
      <VerifyStep stepIndex={isSecondStep ? 2 : 1} />
      {isSecondStep ? (
        <>
          <VerifyGuideInfo
            source={ShieldCheck}
            title={st('security_activation_two')}
            desc={st('security_activation_two_text')}
          />
          <AccountSecurityBind account={account} />
        </>
      ) : (
        <VerifyGuideInfo
          title={st('security_activation_one')}
          desc={mustWaitForReview ? st('kyc_state_review_text') : undefined}
        />
      )}
    </AccountFormPage>
  );
}
