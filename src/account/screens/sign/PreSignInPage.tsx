import { useNavigation } from '@react-navigation/native';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { AppLogo } from './components/AppLogo';
import { SignInMethods } from './components/SignInMethods';
import { SignLayout } from './components/SignLayout';
import { SignPageSwitch } from './components/SignPageSwitch';
import { useRedirectSignedIn } from './useRedirectSignedIn';
import { useUKServiceCheck } from './useUKServiceCheck';

/** Start page for users with an account. */
export default function PreSignInPage() {
  const params = useParams('PreSignInPage') ?? {};
  const navigation = useNavigation();
  const st = useStr();
  useRedirectSignedIn();
  // Informs users in the UK and in Singapore that some services are unavailable.
  useUKServiceCheck();
  return (
    <SignLayout
      picture={<AppLogo />}
      title={st('sign_in_welcome')}
      footer={
        <SignPageSwitch
          question={st('sign_in_new_here')}
          answer={st('login_register_sign_up')}
          onPress={() => GotoSignUpPage({ navigation, action: 'replace', params: { ...params } })}
        />
      }
    >
      <SignInMethods
        onOpen={(accountKind) => {
          // The user may have entered an account before, either an email address or a phone number. It is only filled in if the
          // user now selects the same of the two (`accountKind`).
          const account = accountKind === params.accountCode ? params.account : undefined;
          // `isDirect` opens the form instead of this page.
          GotoSignPage({
            navigation,
            isDirect: true,
            params: { ...params, accountCode: accountKind, account, hasChosenKind: true },
          });
        }}
      />
    </SignLayout>
  );
}
