import { accountErrors } from '@/account/errors/accountErrors';
import type { KycData } from '@/account/kyc/KycData';
import { resetKYC2 } from '@/account/kyc/requests';
import { useKYCFinalFailedInfo } from '@/account/kyc/useKYCFinalFailedInfo';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast } from '@/component/toast/toast';

/** The reason why verification of level 2 failed. `goOn` starts the next attempt, or opens support after a final rejection. */
export const useKycFailure = (kycData: KycData, startLevelTwo: () => void) => {
  const st = useStr();
  const userId = useAccountInfoUserId() ?? '';
  // Undefined if the user can try again.
  const finalReason = useKYCFinalFailedInfo(kycData);
  const isFinal = finalReason !== undefined;
  const reason = finalReason ?? accountErrors.parseKYCLevelTwoReason(st, kycData.lv2Info?.failReason);

  const goOn = () => {
    if (isFinal) {
      navigate('SupportPage');
      return;
    }
    // Blocks the page until level 2 opens, which then closes the indicator.
    ProgressHud.show();
    resetKYC2(userId).subscribe({
      next: startLevelTwo,
      error: (error: unknown) => {
        ProgressHud.dismiss();
        showErrorToast(error);
      },
    });
  };
  return { reason, isFinal, goOn };
};
