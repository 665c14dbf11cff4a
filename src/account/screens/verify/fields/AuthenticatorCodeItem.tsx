import { getStringAsync } from 'expo-clipboard';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CodeInput, type CodeInputProps, extractCode } from './CodeInput';

interface Props extends Omit<CodeInputProps, 'title' | 'label'> {
  /** Shown below the field, such as a link to another kind of code. */
  children?: ReactNode;
}

/** Field for the code of an authenticator app, with a button to paste it. */
export const AuthenticatorCodeItem = ({ children, ...input }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const paste = () =>
    getStringAsync()
      .then((text) => input.onChange(extractCode(text)))
      // The user can deny access to the clipboard.
      .catch(() => undefined);
  return (
    <CodeInput
      {...input}
      label={st('verify_code_authenticator')}
      button={
        <TouchableOpacity onPress={() => void paste()} style={style.button}>
          <Text style={style.text}>{st('verify_code_paste')}</Text>
        </TouchableOpacity>
      }
    >
      {children}
    </CodeInput>
  );
};

const styles = createStyles((t) => ({
  button: { minWidth: 64, height: 44, paddingHorizontal: 12, alignItems: 'center', justifyContent: 'center' },
  text: { ...font.body, fontWeight: '600', color: t.accent },
}));
