import { navigate, navigateTo } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { ShowRootSheetSingleAlert } from '@/component/alert/ShowRootSheet';
import { DataReportTool } from '@/network/report/DataReportTool';
import type { AccountInfo } from '../state/accountInfo';
import type { SignNavigation } from '../state/signNavigation';
import type { KycData } from './KycData';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from './kycRules';
import { refreshKycData } from './kycSlice';
import { startKYCLevelTwo } from './startKYCLevelTwo';

/** Whether the account may deposit, withdraw and trade. If not, a sheet says what is missing, and begins it. */
export const checkEnableDWTShowNeedKYCAlert = (
  account: AccountInfo,
  kycData: KycData | undefined,
  theme: Theme,
  translate: Translate,
  navigation: SignNavigation | undefined,
  locale: string,
  onCancel?: () => void,
): boolean => {
  if (!kycData) {
    DataReportTool.report('launch_no_kyc_data');
    // The request at the start may have failed: the next try must find an answer.
    refreshKycData({ origin: 'gate' });
    ShowRootSheetSingleAlert({
      theme,
      title: translate('warning'),
      content: translate('KYC_loading_please_wait'),
      actions: [{ text: translate('trade_enter') }],
      snapPoints: ['50%'],
    });
    return false;
  }
  if (enableDW_Trade(account, kycData)) return true;

  const level = enableDWTradeNeedKYCLevel(account, kycData);
  const certify = () => {
    DataReportTool.reportKYCEnterFrom('trade');
    if (level === 2) void startKYCLevelTwo(navigation, account.userId ?? '', kycData, translate, locale);
    else navigateTo('KYC_LEVEL_ONE_APPLY', { shouldLevel: level });
  };
  ShowRootSheetSingleAlert({
    theme,
    title: translate('account_secure_kyc_title'),
    content: translate('KYC_permission_failed', { level }),
    actions: [
      { text: translate('trade_cancel'), onPress: onCancel },
      { text: translate('account_kyc_go_certify'), onPress: certify },
    ],
    snapPoints: [374],
  });
  return false;
};

/** Whether the user may buy coins by card, which takes level 2. If not, a sheet shows the way there. */
export const checkEnableFiatDepositShowNeedKYCAlert = (
  kycData: KycData | undefined,
  theme: Theme,
  translate: Translate,
  locale: string,
): boolean => {
  if (Number(kycData?.kycLevel) === 2) return true;
  ShowRootSheetSingleAlert({
    theme,
    title: translate('account_secure_kyc_title'),
    content:
      locale === 'en'
        ? translate('kyc_buy_coin_by_credit_card_permission_failed_en')
        : translate('kyc_buy_coin_by_credit_card_permission_failed', { level: 2 }),
    actions: [
      { text: translate('trade_cancel') },
      { text: translate('account_kyc_go_certify'), onPress: () => navigate('KycResultPage') },
    ],
    snapPoints: [374],
  });
  return false;
};
