import { useNavigation } from '@react-navigation/native';
import { BrandMark } from '@/account/screens/sign/pieces/BrandMark';
import { SignEntrances } from '@/account/screens/sign/pieces/SignEntrances';
import { SignLayout } from '@/account/screens/sign/pieces/SignLayout';
import { SignSwitchLine } from '@/account/screens/sign/pieces/SignSwitchLine';
import { useGuestsOnly } from '@/account/screens/sign/useGuestsOnly';
import { useUKServiceCheck } from '@/account/screens/sign/useUKServiceCheck';
import { GotoSignPage, GotoSignUpPage } from '@/account/state/signNavigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { AgreementText } from './AgreementText';
import { InstitutionEntry } from './InstitutionEntry';

/** Start page for new users. */
export default function PreSignUpPage() {
  const params = useParams('PreSignUpPage') ?? {};
  const navigation = useNavigation();
  const st = useStr();
  useGuestsOnly();
  useUKServiceCheck();
  return (
    <SignLayout
      picture={<BrandMark />}
      title={st('sign_up_welcome')}
      text={st('sign_up_welcome_text')}
      foot={
        <>
          <SignSwitchLine
            question={st('sign_up_have_account')}
            answer={st('word_sign_in')}
            onPress={() => GotoSignPage({ navigation, action: 'replace', params: { ...params } })}
          />
          <AgreementText />
        </>
      }
    >
      <SignEntrances
        isSignUp
        onOpen={(accountCode) =>
          GotoSignUpPage({ navigation, isDirect: true, params: { ...params, accountCode } })
        }
      />
      <InstitutionEntry />
    </SignLayout>
  );
}
