import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { type ComponentProps, type ReactNode, useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { AccountType } from '@/account/client/AccountType';
import { KycLevel } from '@/account/client/KycLevel';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SafeVerifyType } from '@/account/state/useBioBindData';
import { isIdentified } from '@/account/views/securityItems';
import { VerifyGuideInfo } from '@/account/views/VerifyGuideInfo';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { FormPage } from '@/component/page/FormPage';
import { PageFooter } from '@/component/page/PageFooter';
import { appSheet } from '@/component/sheet/appSheet';
import { CheckItemView } from '@/component/sheet/CheckItemSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { parseWithdrawContent, withdrawLimits } from '@/wallet/notices/restriction';
import { DWFreezeReasonView } from '@/wallet/views/DWFreezeReasonView';
import { useWithdrawIsForbidden } from '@/wallet/withdrawal/quotas';
import { missingSecurityItems, useCheckClickActive, useSecurityActive } from './useSecurityActive';

/** Leads through all that is missing, step by step. */
const GuideLink = () => {
  const st = useStr();
  const hasSeenGuide = useCheckClickActive(useAccountInfo().userId);
  if (hasSeenGuide !== false) return null;
  return <LinkButton text={st('withdraw_secure_guide')} onPress={() => navigate('SecurityActivation')} />;
};

interface NoticeProps extends ComponentProps<typeof VerifyGuideInfo> {
  /** What the button does. */
  go: string;
  onGo: () => void;
  children?: ReactNode;
}

/** What is in the way, and the way on. */
const Notice = ({ go, onGo, children, ...info }: NoticeProps) => {
  const style = useStyle(styles);
  return (
    <FormPage
      contentContainerStyle={style.notice}
      foot={
        <PageFooter>
          <VButton type={VButtonType.primary} text={go} onPress={onGo} block />
        </PageFooter>
      }
    >
      <VerifyGuideInfo {...info} />
      {children}
      <GuideLink />
    </FormPage>
  );
};

/** The exchange doesn't know the user well enough. */
const IdentityNotice = () => {
  const st = useStr();
  const locale = useLocale();
  const { userId = '' } = useAccountInfo();
  const kycData = useKycData();
  const certify = () => {
    if (kycData?.kycLevel === KycLevel.lv1)
      void startKYCLevelTwo(undefined, userId, kycData, st, locale, false, 'withdraw');
    else navigate('KYC_LEVEL_ONE_APPLY', { kyc2From: 'withdraw' });
  };
  return (
    <Notice
      title={st('complete_kyc_please')}
      desc={st('kyc_limit_warn1_withdraw')}
      go={st('account_kyc_go_certify')}
      onGo={certify}
    />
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

const itemNames = {
  email: 'bind_email_radio_title',
  phone: 'bind_phone_radio_title',
  otp: 'bind_otp_radio_title',
} as const;

const bindAuthenticator = () =>
  appSheet.push({
    snapPoints: [320],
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

/** Too little protects the account. */
const SecurityNotice = () => {
  const st = useStr();
  const style = useStyle(styles);
  const account = useAccountInfo();
  const missing = missingSecurityItems(account);
  const [picked, setPicked] = useState<SafeVerifyType>();
  const chosen = missing.find((key) => key === picked) ?? missing[0];
  const bind = () => {
    if (chosen === SafeVerifyType.otp) bindAuthenticator();
    else
      navigate('AccountBindPage', {
        bindType: chosen === SafeVerifyType.phone ? AccountType.phoneNumber : AccountType.email,
      });
  };
  return (
    <Notice
      source={ShieldCheck}
      title={st('withdraw_secure_title')}
      desc={st('withdraw_secure_text')}
      go={st('withdraw_secure_next')}
      onGo={bind}
    >
      <View role="radiogroup" aria-label={st('withdraw_secure_title')} style={style.choices}>
        {missing.map((key) => (
          <CheckItemView
            key={key}
            data={{ id: key, title: st(itemNames[key]) }}
            checked={chosen === key}
            onPress={() => setPicked(key)}
          />
        ))}
      </View>
    </Notice>
  );
};

/** The verdict of the last time the page was in front: the pages of a proof cover it, and must not change it. */
const useLastVerdict = (): boolean => {
  const isFocused = usePageFocused();
  const isActive = useSecurityActive();
  const [last, setLast] = useState(isActive);
  if (isFocused && isActive !== last) setLast(isActive);
  return isFocused ? isActive : last;
};

/** Lets those through who may withdraw, and tells all others what is in the way. */
export const WithdrawGate = ({ children }: { children: ReactNode }) => {
  const st = useStr();
  const style = useStyle(styles);
  const dates = useDateFormatter();
  const account = useAccountInfo();
  const kycData = useKycData();
  const isActive = useLastVerdict();
  const isForbidden = useWithdrawIsForbidden();
  // What forbids it may have begun just now: its reason is asked for anew.
  const { data: limits, isFetched: isReasonKnown } = useQuery({
    ...withdrawLimits,
    key: [...withdrawLimits.key, isForbidden === true],
  });
  const [failure, setFailure] = useState<{ error: unknown }>();
  const read = () => {
    setFailure(undefined);
    refreshKycData({ origin: 'withdraw', onFailed: (error) => setFailure({ error }) });
  };
  const isKnown = kycData !== undefined;
  useEffect(() => {
    if (!isKnown) refreshKycData({ origin: 'withdraw', onFailed: (error) => setFailure({ error }) });
  }, [isKnown]);

  if (!kycData) return <PageLoadingOrError isLoading={!failure} error={failure?.error} onRetry={read} />;
  if (!isActive) return isIdentified(account, kycData) ? <SecurityNotice /> : <IdentityNotice />;
  if (isForbidden === undefined || (isForbidden && !isReasonKnown)) return <FullScreenLoading />;
  const restriction = limits?.restrict_reason ? parseWithdrawContent(limits, st, dates) : '';
  if (isForbidden || restriction)
    return (
      <ScrollView contentContainerStyle={style.stopped}>
        <HorizontalTips text={restriction || st('withdraw_banned')} />
        {/* Time lifts a restriction: nothing can be done about it. */}
        {!restriction && <DWFreezeReasonView type="withdraw" />}
      </ScrollView>
    );
  return (
    <>
      {limits?.has_high_risk && (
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

const styles = createStyles((t) => ({
  notice: { flexGrow: 1, gap: 12, paddingHorizontal: 16, paddingBottom: 12 },
  choices: {
    gap: 4,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  stopped: { gap: 12, padding: 16 },
  risk: { marginHorizontal: 16, marginBottom: 12 },
}));
