import { useNavigation } from '@react-navigation/native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { GotoSignPage, GotoSignUpPage } from '../../../state/signNavigation';
import { AgreementText } from './AgreementText';
import { BrandMark } from '../pieces/BrandMark';
import { InstitutionEntry } from './InstitutionEntry';
import { SignEntrances } from '../pieces/SignEntrances';
import { SignLayout } from '../pieces/SignLayout';
import { SignSwitchLine } from '../pieces/SignSwitchLine';
import { useUKServiceCheck } from '../useUKServiceCheck';

/** The first page for new users. */
export default function PreSignUpPage() {
  const params = useParams('PreSignUpPage') ?? {};
  const navigation = useNavigation();
  const st = useStr();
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
