import type { Subscription } from 'rxjs';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { saveKYCLevel1 } from '@/account/kyc/requests';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { regionLimitOf, type USRegionLimitType } from '@/account/screens/identity/region/USRegionLimitType';
import { DataReportTool } from '@/base/report/DataReportTool';
import { $st } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { formatterToString } from '@/component/toast/formatterToString';
import { toast } from '@/component/toast/toast';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { isRecord } from '@/network/values';

interface PageCallbacks {
  /** When the page was opened, in milliseconds since 1970. Analytics measure the time spent on it. */
  openedAt: number;
  onDone: () => void;
  onRegionLimit: (kind: USRegionLimitType) => void;
  /** Shows why the form was rejected. */
  onProblem: (text: string) => void;
}

const errorTextOf = (error: unknown) => {
  if (isLostRequest(error)) return $st('account_error_-99900');
  const { code } = isRecord(error) ? error : {};
  if (code === -1000) return $st('verification_code_error');
  return code === -1002 ? $st('kyc_phone_verify_used_error') : formatterToString(error);
};

/** Submits the form of level 1 and reports the outcome to the page. The subscription closes when the request has ended. */
export const submitLevelOne = (
  form: Record<string, unknown>,
  { openedAt, onDone, onRegionLimit, onProblem }: PageCallbacks,
): Subscription => {
  ProgressHud.show();
  return saveKYCLevel1(form).subscribe({
    next: () => {
      ProgressHud.dismiss();
      DataReportTool.report('kyc_lv1_stay_time', { action: 'next', duration: Date.now() - openedAt });
      DataReportTool.reportEvent('kyc_lv1_submit_time', [DATA_REPORT_CHANNEL.enumFirebase]);
      toast($st('apply_submit_success'));
      refreshKycData({ origin: 'kyc_level_one' });
      onDone();
    },
    error: (error: unknown) => {
      ProgressHud.dismiss();
      const limit = isRecord(error) ? regionLimitOf(String(error.message)) : undefined;
      if (limit) onRegionLimit(limit);
      else onProblem(errorTextOf(error));
      // The server may have accepted the form, in which case the page then shows the new level.
      if (isLostRequest(error)) refreshKycData({ origin: 'kyc_level_one' });
    },
  });
};
