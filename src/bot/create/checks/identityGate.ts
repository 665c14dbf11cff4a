import { defer, type Observable, of } from 'rxjs';
import { checkEnableDWTShowNeedKYCAlert } from '@/account/kyc/kycGates';
import { kycData } from '@/account/kyc/kycSlice';
import { accountInfo } from '@/account/state/accountInfo';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';

/** Whether the user is allowed to trade. If not, an alert offers the identity verification. */
export const CreateOrderPrepare = (): Observable<boolean> =>
  defer(() =>
    of(
      checkEnableDWTShowNeedKYCAlert(
        accountInfo.read(),
        kycData.read() ?? undefined,
        $st,
        // The verification opens without a navigation object.
        undefined,
        localeData.read().locale,
      ),
    ),
  );
