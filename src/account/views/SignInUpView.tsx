import type { StyleProp, ViewStyle } from 'react-native';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

interface Props {
  /** What the user would find here. */
  text: string;
  disableImage?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Stands for what only signed-in users have. */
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
