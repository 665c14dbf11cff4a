import { AccountType } from '@/account/client/AccountType';
import { KycLevel } from '@/account/client/KycLevel';
import { OtpState } from '@/account/client/OtpState';
import { usePasskeyList } from '@/account/deviceKeys/usePasskeyList';
import { useCurrentKycData } from '@/account/kyc/useCurrentKycData';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SafeVerifyType } from '@/account/state/useBioBindData';
import { securityItemsOf } from '@/account/views/securityItems';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import type { CardIssuer } from '@/card/terms';
import { presentInDialog } from '@/component/alert/presenters';
import { alertWithChoices, showQuestion } from '@/component/alert/showQuestion';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { RefreshBalancesFull, useBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useIgnoreRisk as useIssuingRules } from './issuingRules';

export interface CheckItem {
  key: 'kyc' | 'email' | 'phone' | 'passkey' | 'balance';
  title: string;
  pass: boolean;
  /** Shown beside the title if the requirement is met. Otherwise, `noPassDesc` is shown there as a link to `action`. */
  passDesc: string;
  noPassDesc: string;
  action: () => void;
  /** The requirement doesn't apply to this user or card. */
  hidden?: boolean;
}

/**
 * Requirements for ordering a card. `items` is undefined while loading. They are checked again whenever the user returns to the
 * page.
 */
export const useCardApplyChecklist = (issuer: CardIssuer) => {
  const st = useStr();
  const num = useNum();
  const isFocused = usePageFocused();
  const account = useAccountInfo();
  const { kycData, isLoading: isKycLoading, onRetry: reloadKyc } = useCurrentKycData('payCard');
  const { passkeyList, hasFailed: hasPasskeyError, refresh: refreshPasskeys } = usePasskeyList(isFocused);
  const snapshot = useBalancesFull(useLocale(), isFocused);
  const haveBalancesFailed = useBalancesStale();
  // `shouldCheck`: the country requires a minimum balance (`threshold`).
  const rules = useIssuingRules(kycData?.kycRegion, issuer);

  const boundFactors = new Map(securityItemsOf(account).map(({ key, isBound }) => [key, isBound]));
  const hasAuthenticator = account.otpState === OtpState.BOUND;
  // If the passkeys fail to load, they count as missing.
  const isLoaded =
    rules.config &&
    kycData &&
    (hasAuthenticator || passkeyList || hasPasskeyError) &&
    (snapshot || !rules.shouldCheck);
  const hasKycFailed = !kycData && !isKycLoading;
  const isBalanceMissing = rules.shouldCheck && haveBalancesFailed && !snapshot;

  const chooseFactor = () =>
    showQuestion(
      presentInDialog,
      alertWithChoices({ title: st('pay_card_multi_auth_title') }, [
        { name: st('card_apply_passkey'), answer: 'PasskeyManagePage' as const },
        { name: st('card_apply_authenticator'), answer: 'GoogleAuth' as const },
      ]),
    ).subscribe((page) => navigate(page));

  const factorTexts = { passDesc: st('card_apply_done'), noPassDesc: st('word_add') };
  const items: CheckItem[] = [
    {
      key: 'kyc',
      title: st('card_apply_identity_level'),
      // The highest level.
      pass: Number(kycData?.kycLevel) === KycLevel.lv2,
      passDesc: st('card_apply_verified'),
      noPassDesc: st('card_apply_verify'),
      action: () => navigate('KycResultPage'),
    },
    {
      key: 'email',
      title: st('card_form_email'),
      pass: boundFactors.get(SafeVerifyType.email) === true,
      ...factorTexts,
      action: () => navigate('AccountBindPage', { bindType: AccountType.email }),
    },
    {
      key: 'phone',
      title: st('card_form_phone'),
      // Passes if the account doesn't support phone numbers.
      pass: boundFactors.get(SafeVerifyType.phone) !== false,
      hidden: !boundFactors.has(SafeVerifyType.phone),
      ...factorTexts,
      action: () => navigate('AccountBindPage', { bindType: AccountType.phoneNumber }),
    },
    {
      // A passkey or an authenticator app.
      key: 'passkey',
      title: st('pay_card_multi_auth_title'),
      pass: hasAuthenticator || Boolean(passkeyList?.length),
      ...factorTexts,
      action: chooseFactor,
    },
    {
      key: 'balance',
      title: st('pay_card_balance_threshold', { threshold: `${num(rules.threshold)} USDT` }),
      pass: !rules.shouldCheck || new SafeDecimal(orNaN(snapshot?.total_in_usdt)).gte(rules.threshold),
      passDesc: st('visa_balance_greater_threshold_pass'),
      noPassDesc: st('word_deposit'),
      hidden: !rules.shouldCheck,
      action: () => navigate('Deposit'),
    },
  ];

  return {
    items: isLoaded ? items.filter(({ hidden }) => !hidden) : undefined,
    /** No Visa cards are issued in the user's country. For Mastercards, the rules contain no such list. */
    isClosed: issuer === 'VISA' && rules.isBanVisa,
    /** The identity verification couldn't be loaded. */
    hasKycFailed,
    reloadKyc,
    hasFailed: !isLoaded && (Boolean(rules.error) || hasKycFailed || isBalanceMissing),
    retry: () => {
      reloadKyc();
      refreshPasskeys();
      void rules.refetch();
      if (haveBalancesFailed) RefreshBalancesFull();
    },
  };
};
export type Checklist = ReturnType<typeof useCardApplyChecklist>;

/** Whether the user can start the application. */
export const canStartApplication = ({ items, isClosed }: Checklist) =>
  !isClosed && items !== undefined && items.every(({ pass }) => pass);
