/*
 * Shows the state card above the level comparison once the KYC data is there, and a loading or
 * error view until then. `useKycPageData` supplies both the data and the state of the request.
 */
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useStr } from '@/base/texts/translate';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { KYCProtocolView } from './KYCProtocolView';
import { KycStateCardView } from './KycStateCardView';
import { useKycPageData } from './useKycPageData';

/** The user's verification state and next step. Logs and analytics call this page "kyc_result". */
export default function KycResultPage() {
  const st = useStr();
  // Whatever the hook returns besides `kycData` goes unchanged to the loading view.
  const { kycData, ...loadingState } = useKycPageData('kyc_result');
  return (
    <AccountFormPage title={st('account_secure_kyc_title')}>
      {kycData ? (
        <>
          <KycStateCardView kycData={kycData} kyc2From="kyc_result" />
          <KYCProtocolView kycData={kycData} />
        </>
      ) : (
        <PageLoadingOrError {...loadingState} />
      )}
    </AccountFormPage>
  );
}
