import { useState } from 'react';
import { KycLevel } from '@/account/client/KycLevel';
import { canApplyForLevelOne } from '@/account/kyc/kycState';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { KYCProtocolView } from './KYCProtocolView';
import { KycStateCardView } from './KycStateCardView';
import { LevelOneForm } from './LevelOneForm';
import { SignUpWelcome } from './SignUpWelcome';
import { useKycPageData } from './useKycPageData';

/** The application for level 1. Users who have it, or who apply for level 2 directly, see their next step instead. */
export default function KYCLevelOneApply() {
  // `shouldLevel` is the level that the user needs, `kyc2From` is only for analytics.
  const { shouldLevel, sourceFrom, kyc2From } = useParams('KYC_LEVEL_ONE_APPLY') ?? {};
  const st = useStr();
  const { kycData, ...loadingState } = useKycPageData('kyc_level_one');
  const isNewUser = sourceFrom === 'signUp';
  const [hasSeenWelcome, setHasSeenWelcome] = useState(!isNewUser);
  if (!hasSeenWelcome) return <SignUpWelcome onGoOn={() => setHasSeenWelcome(true)} />;
  if (kycData && canApplyForLevelOne(kycData))
    return (
      <LevelOneForm
        kycData={kycData}
        kyc2From={kyc2From}
        needsLevelTwo={Number(shouldLevel) === KycLevel.lv2}
        canSkip={isNewUser}
      />
    );
  return (
    <AccountFormPage
      title={st('account_secure_kyc_title')}
      // New users continue to the home page.
      footer={isNewUser && <VButton type={VButtonType.primary} text={st('word_continue')} onPress={goBack} />}
    >
      {kycData ? (
        <>
          <KycStateCardView kycData={kycData} kyc2From={kyc2From} />
          <KYCProtocolView kycData={kycData} />
        </>
      ) : (
        <PageLoadingOrError {...loadingState} />
      )}
    </AccountFormPage>
  );
}
