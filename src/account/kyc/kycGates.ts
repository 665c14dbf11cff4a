import type { AccountInfo } from '@/account/state/accountInfo';
import type { SignNavigation } from '@/account/state/signNavigation';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import type { KycData } from './KycData';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from './kycRules';
import { refreshKycData } from './kycSlice';
import { startKYCLevelTwo } from './startKYCLevelTwo';

/**
 * Whether the account may deposit, withdraw and trade. Otherwise opens an alert that leads to the required verification.
 * `navigation` has no effect: pass `undefined`.
 */
export const checkEnableDWTShowNeedKYCAlert = (
  account: AccountInfo,
  kycData: KycData | undefined,
  translate: Translate,
  navigation: SignNavigation | undefined,
  locale: string,
  onCancel?: () => void,
): boolean => {
  if (kycData && enableDW_Trade(account, kycData)) return true;
  // For the next attempt: the last request may have failed, or a review may have been completed since.
  refreshKycData({ origin: 'gate' });
  if (!kycData) {
    DataReportTool.report('launch_no_kyc_data');
    showExplanation({ title: translate('warning'), content: translate('KYC_loading_please_wait') });
    return false;
  }

  const level = enableDWTradeNeedKYCLevel(account, kycData);
  const startVerification = () => {
    DataReportTool.reportKYCEnterFrom('trade');
    if (level === 2) void startKYCLevelTwo(navigation, account.userId ?? '', kycData, translate, locale);
    else navigate('KYC_LEVEL_ONE_APPLY', { shouldLevel: level });
  };
  AlertOb({
    title: translate('account_secure_kyc_title'),
    content: translate('KYC_permission_failed', { level }),
    okText: translate('account_kyc_go_certify'),
  }).subscribe((isConfirmed) => (isConfirmed ? startVerification() : onCancel?.()));
  return false;
};

/**
 * Whether the user may buy coins by card or bank transfer. This requires level 2; otherwise opens an alert that leads to it. Load
 * `kycData` first: without it, the user counts as unverified.
 */
export const checkEnableFiatDepositShowNeedKYCAlert = (
  kycData: KycData | undefined,
  translate: Translate,
  locale: string,
): boolean => {
  if (Number(kycData?.kycLevel) === 2) return true;
  // For the next attempt, as in the check above.
  refreshKycData({ origin: 'gate' });
  AlertOb({
    title: translate('account_secure_kyc_title'),
    content:
      // The English text doesn't mention levels.
      locale === 'en'
        ? translate('kyc_buy_coin_by_credit_card_permission_failed_en')
        : translate('kyc_buy_coin_by_credit_card_permission_failed', { level: 2 }),
    okText: translate('account_kyc_go_certify'),
  }).subscribe((isConfirmed) => isConfirmed && navigate('KycResultPage'));
  return false;
};
