/*
 * Wraps `FormField` for passwords: a button toggles between hidden and readable text, and `isNew`
 * selects the hints for password managers.
 */
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField, type FormFieldProps } from '@/component/form/FormField';

/**
 * The omitted props can't be passed by callers: the button and the hiding of the text belong to
 * this component.
 */
interface Props extends Omit<FormFieldProps, 'button' | 'before' | 'secureTextEntry'> {
  /** For a new password: password managers then suggest and store one. */
  isNew?: boolean;
}

/** A password field with a button to show the text. */
export const PasswordField = ({ isNew = false, ...props }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // Each field has its own state and starts hidden, also after it has been mounted again.
  const [isVisible, setVisible] = useState(false);
  const Icon = isVisible ? EyeOff : Eye;
  // The order of the props matters. Those before the spread are defaults that a caller can
  // override, while `secureTextEntry` and `button` come after it and always win.
  return (
    <FormField
      returnKeyType="done"
      autoComplete={isNew ? 'new-password' : 'current-password'}
      textContentType={isNew ? 'newPassword' : 'password'}
      {...props}
      secureTextEntry={!isVisible}
      button={
        <TouchableOpacity
          aria-label={isVisible ? st('password_hide') : st('password_show')}
          onPress={() => setVisible(!isVisible)}
          style={style.eye}
        >
          <Icon size={20} color={theme.secondary} />
        </TouchableOpacity>
      }
    />
  );
};

const styles = createStyles(() => ({
  eye: { width: 44, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
}));
