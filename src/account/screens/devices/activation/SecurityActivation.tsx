/*
 * Guides the user through two steps on one page and picks the step on each render from the account
 * and its identity data. While there is no identity data, the waiting view takes the place of both
 * steps. The footer button runs `verify` in the first step and `finish` in the second. It still
 * takes presses when greyed, so both handlers check the state again and explain with a toast why
 * the user can't go on.
 */
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { toast } from '@/component/toast/toast';
import { KycLevel } from '../../../client/KycLevel';
import { useAccountInfo } from '../../../state/accountHooks';
import { AccountFormPage } from '../../../views/AccountFormPage';
import { KycState, kycStateOf } from '../../identity/level/kycState';
import { KycWaiting } from '../../identity/level/KycWaiting';
import { useKycPageData } from '../../identity/level/useKycPageData';
import { useLevelTwo } from '../../identity/level/useLevelTwo';
import { AccountSecurityBind } from './AccountSecurityBind';
import { DarkButton } from './DarkButton';
import { isIdentified, isSecured, setClickActive } from '../../../views/securityItems';
import { SupportButton } from './SupportButton';
import { VerifyGuideInfo } from './VerifyGuideInfo';
import { VerifyStep } from './VerifyStep';

/** Leads a user to their first withdrawal: the identity check first, then the security settings. */
export default function SecurityActivation() {
  // There may be no params at all, hence the empty object. The value goes on to either level of
  // the identity check.
  const { kyc2From = 'withdraw' } = useParams('SecurityActivation') ?? {};
  const st = useStr();
  const { accent } = useTheme();
  const account = useAccountInfo();
  const { kycData, ...waiting } = useKycPageData('security_activation');
  // Called above the early return, as hooks must run in the same order on each render; it
  // therefore has to accept data that isn't there yet.
  const startLevelTwo = useLevelTwo(kycData, kyc2From);
  const title = st('security_activation_title');
  if (!kycData)
    return (
      <AccountFormPage title={title} right={<SupportButton />}>
        <KycWaiting {...waiting} />
      </AccountFormPage>
    );

  const state = kycStateOf(kycData);
  const isInReview = state === KycState.review;
  // The order of the cases matters: review and failure win over the level. A user at `lv0` starts
  // with level one unless `OnlyKyc2` is set; then, as at higher levels, level two starts directly.
  const verify = () => {
    if (isInReview) toast(st('kyc_state_review_text'));
    // Why the last check was not passed, and what can be done, stands there.
    else if (state === KycState.failed) navigate('KycResultPage');
    else if (kycData.kycLevel === KycLevel.lv0 && !kycData.OnlyKyc2)
      navigate('KYC_LEVEL_ONE_APPLY', { kyc2From });
    else startLevelTwo();
  };
  const finish = () => {
    if (!isSecured(account)) {
      toast(st('security_activation_missing'));
      return;
    }
    // Reached only once the settings are complete, and kept by user id, so it doesn't count for
    // another account.
    setClickActive(account.userId);
    goBack();
  };

  const isSecondStep = isIdentified(account, kycData);
  return (
    <AccountFormPage
      title={title}
      right={<SupportButton />}
      footer={
        <DarkButton
          text={st(isSecondStep ? 'security_activation_finish' : 'account_kyc_go_certify')}
          disabled={isSecondStep ? !isSecured(account) : isInReview}
          onPress={isSecondStep ? finish : verify}
          style={{ backgroundColor: accent }}
        />
      }
    >
      <VerifyStep stepIndex={isSecondStep ? 2 : 1} />
      {isSecondStep ? (
        <>
          <VerifyGuideInfo
            source={ShieldCheck}
            title={st('security_activation_two')}
            desc={st('security_activation_two_text')}
          />
          <AccountSecurityBind account={account} />
        </>
      ) : (
        <VerifyGuideInfo
          title={st('security_activation_one')}
          desc={st(isInReview ? 'kyc_state_review_text' : 'security_activation_one_text')}
        />
      )}
    </AccountFormPage>
  );
}
