import { useState } from 'react';
import { KycLevel } from '@/account/client/KycLevel';
import { canApplyForLevelOne } from '@/account/kyc/kycState';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { KycLoadingOrError } from './KycLoadingOrError';
import { KYCProtocolView } from './KYCProtocolView';
import { KycStateCardView } from './KycStateCardView';
import { LevelOneForm } from './LevelOneForm';
import { SignUpWelcome } from './SignUpWelcome';
import { useKycPageData } from './useKycPageData';

/** The application for level 1. Users who already have it, or need level 2, see their next step instead. */
export default function KYCLevelOneApply() {
  const { shouldLevel, sourceFrom, kyc2From } = useParams('KYC_LEVEL_ONE_APPLY') ?? {};
  const st = useStr();
  const { kycData, ...waiting } = useKycPageData('kyc_level_one');
  const isNew = sourceFrom === 'signUp';
  const [isGreeted, setGreeted] = useState(!isNew);
  if (!isGreeted) return <SignUpWelcome onGoOn={() => setGreeted(true)} />;
  if (kycData && canApplyForLevelOne(kycData))
    return (
      <LevelOneForm
        kycData={kycData}
        kyc2From={kyc2From}
        needsLevelTwo={Number(shouldLevel) === KycLevel.lv2}
        canSkip={isNew}
      />
    );
  return (
    <AccountFormPage title={st('account_secure_kyc_title')}>
      {kycData ? (
        <>
          <KycStateCardView kycData={kycData} kyc2From={kyc2From} />
          <KYCProtocolView kycLevel={kycData.kycLevel} />
        </>
      ) : (
        <KycLoadingOrError {...waiting} />
      )}
    </AccountFormPage>
  );
}
