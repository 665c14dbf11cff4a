import { firstValueFrom } from 'rxjs';
import type { SignNavigation } from '@/account/state/signNavigation';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { launchIdentityKit } from './identityKit';
import type { KycData } from './KycData';
import { refreshKycData } from './kycSlice';
import { KycState, kycStateOf } from './kycState';
import { queryKYCAccessToken } from './requests';

/** Names this function in the log of `refreshKycData`. */
const origin = 'level_two';

/** Shown after all steps. The exchange can still reject users whom the identity service has approved. */
const stateTexts: Partial<Record<KycState, PlainMessageId>> = {
  [KycState.levelTwo]: 'kyc_level_two_passed',
  [KycState.failed]: 'kyc_level_one_reject_reason',
};

export interface LevelTwoOptions {
  /** The server has deleted the failed check, but `kycData` is older. */
  isReset?: boolean;
  /** Names the calling page, for analytics. */
  kyc2From?: string;
}

/**
 * Starts verification of level 2, in which the identity service checks the user's documents and face on its own pages. After a
 * failed check, opens the page with the reason and the next step instead: some users can't repeat it.
 * `_navigation` has no effect: pass `undefined`.
 */
export const startKYCLevelTwo = async (
  _navigation: SignNavigation | undefined,
  userId: string,
  kycData: KycData | undefined,
  translate: Translate,
  locale: string,
  { isReset = false, kyc2From }: LevelTwoOptions = {},
) => {
  if (!isReset && kycData && kycStateOf(kycData) === KycState.failed) {
    navigate('KycResultPage');
    return;
  }
  if (kyc2From) DataReportTool.reportKYCEnterFrom(kyc2From);
  const showState = (state: KycState) => toast(translate(stateTexts[state] ?? 'kyc_level_two_submitted'));
  const requestToken = () => firstValueFrom(queryKYCAccessToken(userId, kycData?.kycRegion));
  ProgressHud.show();
  try {
    await launchIdentityKit({
      accessToken: await requestToken(),
      refreshAccessToken: requestToken,
      localeStr: locale,
      // Many users are verified at once, without a review.
      onSuccess: () =>
        refreshKycData({
          origin,
          onKnown: (data) => showState(kycStateOf(data)),
          // The user has completed all steps, even if the result can't be loaded.
          onFailed: () => showState(KycState.review),
        }),
      onFailed: showErrorToast,
      // The steps completed so far may already count.
      onCanceled: () => refreshKycData({ origin }),
    });
  } catch (error) {
    showErrorToast(error);
  } finally {
    ProgressHud.dismiss();
  }
};
