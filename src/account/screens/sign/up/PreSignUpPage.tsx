/*
 * Lets a new user pick a way to sign up, and passes the parameters it was opened with on to the
 * next page. Choosing a kind of account opens the form directly, with that kind added to the
 * parameters. The footer leads to sign-in instead and replaces this page, so going back doesn't
 * return here.
 */
import { useNavigation } from '@react-navigation/native';
import { AppLogo } from '@/account/screens/sign/components/AppLogo';
import { SignInMethods } from '@/account/screens/sign/components/SignInMethods';
import { SignLayout } from '@/account/screens/sign/components/SignLayout';
import { SignPageSwitch } from '@/account/screens/sign/components/SignPageSwitch';
import { useRedirectSignedIn } from '@/account/screens/sign/useRedirectSignedIn';
import { useUKServiceCheck } from '@/account/screens/sign/useUKServiceCheck';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { AgreementText } from './AgreementText';
import { InstitutionEntry } from './InstitutionEntry';

/** Start page for new users. */
export default function PreSignUpPage() {
  // The page can be opened without parameters, and the empty object stands in for them.
  const params = useParams('PreSignUpPage') ?? {};
  const navigation = useNavigation();
  const st = useStr();
  useRedirectSignedIn();
  useUKServiceCheck();
  // `hasChosenKind` makes `SignUpPage` leave out its tabs, since the choice was already made here.
  // It is set after `params` is spread, so it wins over an older value, as `accountCode` does.
  return (
    <SignLayout
      picture={<AppLogo />}
      title={st('sign_up_welcome')}
      footer={
        <>
          <SignPageSwitch
            question={st('sign_up_have_account')}
            answer={st('word_sign_in')}
            onPress={() => GotoSignPage({ navigation, action: 'replace', params: { ...params } })}
          />
          <AgreementText />
        </>
      }
    >
      <SignInMethods
        isSignUp
        onOpen={(accountKind) =>
          // `isDirect` opens the form instead of this page.
          GotoSignUpPage({
            navigation,
            isDirect: true,
            params: { ...params, accountCode: accountKind, hasChosenKind: true },
          })
        }
      />
      <InstitutionEntry />
    </SignLayout>
  );
}
