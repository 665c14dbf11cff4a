import { accountErrors } from '@/account/errors/accountErrors';
import type { KycData } from '@/account/kyc/KycData';
import { resetKYC2 } from '@/account/kyc/requests';
import { useKYCFinalFailedInfo } from '@/account/kyc/useKYCFinalFailedInfo';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { showErrorToast } from '@/component/toast/toast';

/** Explains why verification of level 2 failed. `explain` opens a sheet with the reason and the next step. */
export const useKycFailure = (kycData: KycData, startLevelTwo: () => void) => {
  const st = useStr();
  const userId = useAccountInfoUserId() ?? '';
  // Undefined if the user can try again.
  const finalReason = useKYCFinalFailedInfo(kycData);
  const isFinal = finalReason !== undefined;
  const reason = finalReason ?? accountErrors.parseKYCLevelTwoReason(st, kycData.lv2Info?.failReason);

  const continueAfterFailure = () => {
    appSheet.dismissAll();
    if (isFinal) navigate('SupportPage');
    else resetKYC2(userId).subscribe({ next: startLevelTwo, error: showErrorToast });
  };
  const explain = () =>
    appSheet.push({
      content: (
        <SheetContentWrap
          title={st('kyc_state_failed')}
          content={`${reason} ${st(isFinal ? 'kyc_failure_final_text' : 'kyc_failure_retry_text')}`}
          cancelButton={st('common_close')}
          onCancel={appSheet.dismissAll}
          confirmButton={st(isFinal ? 'dw_warning_contact' : 'common_try_again')}
          onConfirm={continueAfterFailure}
        />
      ),
    });
  return { reason, isFinal, explain };
};
