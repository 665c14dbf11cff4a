/*
 * Offers two ways on from the greeting: the main button calls `onGoOn`, which the parent supplies,
 * and the cancel button leaves through `goBack` without calling it. The component keeps no state,
 * so what follows is entirely up to the parent and the navigation.
 */
import { BrandMark } from '@/account/screens/sign/pieces/BrandMark';
import { SignLayout } from '@/account/screens/sign/pieces/SignLayout';
import { goBack } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { MainButton } from '@/component/button/MainButton';
import { VButton, VButtonType } from '@/component/button/VButton';

/** Welcomes new users before identity verification. */
export const SignUpGreeting = ({ onGoOn }: { onGoOn: () => void }) => {
  const st = useStr();
  return (
    <SignLayout
      picture={<BrandMark />}
      title={st('sign_up_greeting', { app: BuildConfig.getAppShortName() })}
      text={st('sign_up_greeting_text')}
    >
      <MainButton title={st('account_kyc_go_certify')} onPress={onGoOn} />
      <VButton type={VButtonType.cancel} text={st('sign_up_greeting_later')} onPress={goBack} />
    </SignLayout>
  );
};
