/*
 * Leaves the next step to its parent: the primary button only calls `onGoOn`, while the cancel
 * button returns to the page below through `goBack`. The title takes the app's short name as its
 * `app` parameter, so the text itself needn't contain the name.
 */
import { AppLogo } from '@/account/screens/sign/components/AppLogo';
import { SignLayout } from '@/account/screens/sign/components/SignLayout';
import { goBack } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { VButton, VButtonType } from '@/component/button/VButton';

/** Welcomes new users before identity verification. */
export const SignUpWelcome = ({ onGoOn }: { onGoOn: () => void }) => {
  const st = useStr();
  return (
    <SignLayout
      picture={<AppLogo />}
      title={st('sign_up_greeting', { app: BuildConfig.getAppShortName() })}
      text={st('sign_up_greeting_text')}
    >
      <PrimaryButton title={st('account_kyc_go_certify')} onPress={onGoOn} />
      <VButton type={VButtonType.cancel} text={st('sign_up_greeting_later')} onPress={goBack} />
    </SignLayout>
  );
};
