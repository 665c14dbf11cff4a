import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { type ReactNode, useState } from 'react';
import { ScrollView } from 'react-native';
import { KycLevel } from '@/account/client/KycLevel';
import { enableDWTradeNeedKYCLevel as requiredKycLevelOf } from '@/account/kyc/kycRules';
import { useKycData } from '@/account/kyc/kycSlice';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { useCurrentKycData } from '@/account/kyc/useCurrentKycData';
import { useKYCFinalFailedInfo } from '@/account/kyc/useKYCFinalFailedInfo';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SafeVerifyType } from '@/account/state/useBioBindData';
import { AccountSecurityBind } from '@/account/views/AccountSecurityBind';
import { openFactorBinding } from '@/account/views/openFactorBinding';
import { isVerifiedForWithdrawal } from '@/account/views/securityItems';
import { VerifyGuideInfo } from '@/account/views/VerifyGuideInfo';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { isRestricted, parseWithdrawContent, withdrawLimits } from '@/wallet/notices/restriction';
import { DWFreezeReasonView } from '@/wallet/views/DWFreezeReasonView';
import { useWithdrawIsForbidden } from '@/wallet/withdrawal/quotas';
import { useCheckClickActive as useHasCompletedGuide, useSecurityActive } from './useSecurityActive';

/** Link to the overview of all steps before the first withdrawal. */
const GuideLink = () => {
  const st = useStr();
  const hasCompletedGuide = useHasCompletedGuide(useAccountInfo().userId);
  if (hasCompletedGuide !== false) return null;
  return <LinkButton text={st('withdraw_requirements')} onPress={() => navigate('SecurityActivation')} />;
};

/** Shown while the user's identity isn't verified well enough for withdrawals. */
const IdentityNotice = () => {
  const st = useStr();
  const style = useStyle(styles);
  const locale = useLocale();
  const account = useAccountInfo();
  const kycData = useKycData();
  const finalRejection = useKYCFinalFailedInfo(kycData);
  const startVerification = () => {
    if (kycData?.kycLevel === KycLevel.lv1)
      void startKYCLevelTwo(undefined, account.userId ?? '', kycData, st, locale, { kyc2From: 'withdraw' });
    else navigate('KYC_LEVEL_ONE_APPLY', { kyc2From: 'withdraw' });
  };
  const level = requiredKycLevelOf(account, kycData);
  // Level 1 remains available after a rejection of level 2, and is enough for some users.
  const rejection = level === KycLevel.lv2 ? finalRejection : undefined;
  const button =
    rejection === undefined
      ? { text: st('account_kyc_go_certify'), onPress: startVerification }
      : { text: st('dw_warning_contact'), onPress: () => navigate('SupportPage') };
  return (
    <FormPage
      contentContainerStyle={style.notice}
      footer={
        <PageFooter>
          <VButton type={VButtonType.primary} {...button} block />
        </PageFooter>
      }
    >
      <VerifyGuideInfo
        title={st(rejection === undefined ? 'complete_kyc_please' : 'kyc_state_failed')}
        desc={rejection ?? st('kyc_limit_warn1_withdraw', { level })}
      />
      {rejection === undefined && <GuideLink />}
    </FormPage>
  );
};

const OtpBoundSheet = ({
  onJumpBoundPage,
  onCancel,
}: {
  onJumpBoundPage: () => void;
  onCancel: () => void;
}) => {
  const st = useStr();
  const theme = useTheme();
  return (
    <SheetContentWrap
      title={st('withdraw.otp.bound.dialog.title')}
      content={st('withdraw.otp.bound.dialog.content')}
      cancelButton={st('button_cancel')}
      cancelButtonStyle={{ backgroundColor: theme.divider }}
      onCancel={onCancel}
      confirmButton={st('withdraw_otp_bound_dialog_ok')}
      onConfirm={onJumpBoundPage}
    />
  );
};

const bindAuthenticator = () =>
  appSheet.push({
    content: (
      <OtpBoundSheet
        onCancel={appSheet.dismissAll}
        onJumpBoundPage={() => {
          appSheet.dismissAll();
          navigate('GoogleAuth');
        }}
      />
    ),
  });

const addFactor = (factor: SafeVerifyType) =>
  factor === SafeVerifyType.otp ? bindAuthenticator() : openFactorBinding(factor);

/** Shown while the account has too few second factors for withdrawals. */
const SecurityNotice = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <FormPage contentContainerStyle={style.notice}>
      <VerifyGuideInfo
        source={ShieldCheck}
        title={st('withdraw_secure_title')}
        desc={st('withdraw_secure_text')}
      />
      <AccountSecurityBind account={useAccountInfo()} onAdd={addFactor} />
    </FormPage>
  );
};

/**
 * Whether the user's identity and second factors are sufficient. Keeps its value while another page covers this one, such as a
 * verification, so that the form stays mounted.
 */
const useLastSecurityStatus = (): boolean => {
  const isFocused = usePageFocused();
  const hasMetRequirements = useSecurityActive();
  const [lastStatus, setLastStatus] = useState(hasMetRequirements);
  if (isFocused && hasMetRequirements !== lastStatus) setLastStatus(hasMetRequirements);
  return isFocused ? hasMetRequirements : lastStatus;
};

/**
 * Shows its children if the user may withdraw. Otherwise, it shows the first requirement that isn't met: a verified identity, then
 * enough second factors, then no ban or restriction of withdrawals.
 */
export const WithdrawGate = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const style = useStyle(styles);
  const dates = useDateFormatter();
  const account = useAccountInfo();
  const { kycData, ...loadingState } = useCurrentKycData('withdraw');
  const hasMetRequirements = useLastSecurityStatus();
  // Withdrawals stop in two ways. `isForbidden`: the exchange has banned them for this account. `limits`: they are restricted for
  // some time after a change to the account, such as a new password. The user reads this reason, also if both apply.
  const isForbidden = useWithdrawIsForbidden();
  // Reloaded when withdrawals become forbidden, as the reason may be new.
  const { data: limits, isFetched: isReasonKnown } = useQuery({
    ...withdrawLimits,
    key: [...withdrawLimits.key, isForbidden === true],
    refetchInterval: 30_000,
  });

  if (!kycData) return <PageLoadingOrError {...loadingState} />;
  if (!hasMetRequirements)
    return isVerifiedForWithdrawal(account, kycData) ? <SecurityNotice /> : <IdentityNotice />;
  if (isForbidden === undefined || (isForbidden && !isReasonKnown)) return <FullScreenLoading />;
  const restrictionText = limits && isRestricted(limits) ? parseWithdrawContent(limits, st, dates) : '';
  if (isForbidden || restrictionText)
    return (
      <ScrollView contentContainerStyle={style.stopped}>
        <HorizontalTips text={restrictionText || st('withdraw_banned')} />
        {/* Says what to do about a ban. Restrictions after a change end by themselves. */}
        {!restrictionText && <DWFreezeReasonView type="withdraw" />}
      </ScrollView>
    );
  return (
    <>
      {limits?.has_high_risk && (
        // The text suggests changing the password.
        <HorizontalTips
          text={st('withdraw_high_risk')}
          onButtonPress={() => navigate('ChangePasswordPage')}
          style={style.risk}
        />
      )}
      {children}
    </>
  );
};

const styles = createStyles(() => ({
  notice: { flexGrow: 1, gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  stopped: { gap: 12, padding: 16 },
  risk: { marginHorizontal: 16, marginBottom: 12 },
}));
