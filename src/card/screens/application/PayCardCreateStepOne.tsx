import { useCurrentKycData } from '@/account/kyc/useCurrentKycData';
import { useIsLogin } from '@/account/state/accountHooks';
import { useParams } from '@/base/route/useParams';
import { kinds } from '@/card/kinds';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useQuery } from '@/network/query/useQuery';
import { cardHolder } from '@/wallet/cardPurchase/cardService';
import { ApplicantForm } from './ApplicantForm';
import { ApplicationPage } from './ApplicationPage';
// Its own name is misleading: it loads the rules for ordering cards.
import { useIgnoreRisk as useIssuingRules } from './issuingRules';
import { toOfferedCardType } from './offers';

/** First step of ordering a payment card. Loads what the form of the applicant depends on, and then shows the form. */
export default function PayCardCreateStepOne() {
  const card_type = toOfferedCardType(useParams('PayCardCreateStepOne')?.card_type);
  // Contains the user's country.
  const { kycData, ...kycLoadingState } = useCurrentKycData('payCardForm');
  const issuingRules = useIssuingRules(kycData?.kycRegion, kinds[card_type].issuer);
  // The form starts with the user's name.
  const name = useQuery({ ...cardHolder, enabled: useIsLogin() });
  /** Undefined if everything has loaded. */
  const getLoadingState = () => {
    if (!kycData) return kycLoadingState;
    if (!issuingRules.config) return { isLoading: issuingRules.isLoading, onRetry: issuingRules.refetch };
    // If the name can't be loaded, the user enters it.
    return name.isLoading ? { isLoading: true, onRetry: name.refetch } : undefined;
  };
  const loadingState = getLoadingState();
  return (
    <VipTheme isOn={card_type === 'VIP'}>
      {loadingState ? (
        <ApplicationPage step={1}>
          <PageLoadingOrError {...loadingState} />
        </ApplicationPage>
      ) : (
        <ApplicantForm key={card_type} card_type={card_type} isSpecialMaster={issuingRules.isSpecialMaster} />
      )}
    </VipTheme>
  );
}
