import { type Ref, use, useEffect, useImperativeHandle, useRef } from 'react';
import { type StyleProp, TextInput, type TextInputProps, type TextStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { browserStyle } from './browserStyle';
import { FormFields, goToNextField } from './nextField';
import { isKeypad } from './number/keypad';
import { useFieldDraft } from './useFieldDraft';
import { useTypedText } from './useTypedText';

interface Props extends Omit<TextInputProps, 'style'> {
  ref?: Ref<TextInput>;
  style?: StyleProp<TextStyle>;
}

/** Base of all text fields. The surrounding box shows the focus. In a form, Enter focuses the next field by default. */
export const BaseTextField = ({ ref, style, ...props }: Props) => {
  const ownStyle = useStyle(styles);
  const { secondary } = useTheme();
  const field = useRef<TextInput>(null);
  useImperativeHandle<TextInput | null, TextInput | null>(ref, () => field.current);
  // Restores the text after a reload or forced sign-out.
  useFieldDraft(props);
  const changeText = useTypedText(props);
  const form = use(FormFields);
  // Enter doesn't leave multi-line and read-only fields, and never moves the focus to them.
  const isLeftOut = props.multiline || props.editable === false;
  const fields = isLeftOut ? undefined : form;
  useEffect(() => {
    fields?.add(field);
    return () => void fields?.delete(field);
  }, [fields]);
  // By default, Enter closes the keyboard of a phone. With a hardware keyboard, the field keeps the focus.
  const enterProps = isKeypad() ? undefined : { blurOnSubmit: false };
  const focusNextProps: TextInputProps | undefined = fields && {
    submitBehavior: 'submit',
    // Browsers support only the older property.
    blurOnSubmit: false,
    onSubmitEditing: () => void (field.current && goToNextField(fields, field.current)),
  };
  return (
    <TextInput
      placeholderTextColor={secondary}
      maxFontSizeMultiplier={2}
      {...enterProps}
      {...props}
      onChangeText={changeText}
      // Fields with an `onSubmitEditing` of their own decide themselves what Enter does.
      {...(!props.onSubmitEditing && focusNextProps)}
      ref={field}
      style={[ownStyle.input, browserStyle, style]}
    />
  );
};

const styles = createStyles((t) => ({
  input: { flex: 1, minWidth: 0, alignSelf: 'stretch', padding: 0, color: t.accent },
}));
