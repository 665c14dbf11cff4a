import { type Ref, use, useEffect, useImperativeHandle, useRef } from 'react';
import { Platform, type StyleProp, TextInput, type TextInputProps, type TextStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { FormFields, goToNextField } from './nextField';
import { isKeypad } from './number/keypad';
import { useFieldDraft } from './useFieldDraft';

interface Props extends Omit<TextInputProps, 'style'> {
  ref?: Ref<TextInput>;
  style?: StyleProp<TextStyle>;
}

/** A browser would leave numbers at the left of right-to-left pages, and draw a second box around what has the focus. */
const inBrowsers: object =
  // Browsers also scroll to the field in use. With this margin, what is said below the field comes into sight, too.
  Platform.OS === 'web' ? { textAlign: 'start', outlineStyle: 'none', scrollMarginBottom: 56 } : {};

/** What is typed into. The box around it shows the focus. In a form it leads on to the next one, unless told otherwise. */
export const FieldText = ({ ref, style, ...props }: Props) => {
  const own = useStyle(styles);
  const { secondary } = useTheme();
  const field = useRef<TextInput>(null);
  useImperativeHandle<TextInput | null, TextInput | null>(ref, () => field.current);
  useFieldDraft(props);
  const form = use(FormFields);
  const fields = props.multiline || props.editable === false ? undefined : form;
  useEffect(() => {
    fields?.add(field);
    return () => void fields?.delete(field);
  }, [fields]);
  const leadsOn: TextInputProps | undefined = fields && {
    submitBehavior: 'submit',
    // Browsers go by the older name.
    blurOnSubmit: false,
    onSubmitEditing: () => void (field.current && goToNextField(fields, field.current)),
  };
  return (
    <TextInput
      placeholderTextColor={secondary}
      maxFontSizeMultiplier={2}
      // Enter puts a phone's keys away. Where none cover the page, whoever goes by keyboard would lose their place.
      {...(!isKeypad() && { blurOnSubmit: false })}
      {...props}
      {...(!props.onSubmitEditing && leadsOn)}
      ref={field}
      style={[own.input, inBrowsers, style]}
    />
  );
};

const styles = createStyles((t) => ({
  input: { flex: 1, minWidth: 0, alignSelf: 'stretch', padding: 0, color: t.accent },
}));
