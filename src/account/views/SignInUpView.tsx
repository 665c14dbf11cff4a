import type { StyleProp, ViewStyle } from 'react-native';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

interface Props {
  /** Describes what users find here after signing in. */
  text: string;
  disableImage?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Shown to guests instead of a list or page for signed-in users. */
export const SignInUpView = ({ text, disableImage = false, style }: Props) => {
  const st = useStr();
  return (
    <EmptyComponent
      text={text}
      drawing="person"
      showImage={!disableImage}
      buttonText={st('word_sign_in')}
      onPress={() => GotoSignInOrSignUpPage()}
      style={[{ paddingVertical: 24 }, style]}
    />
  );
};
