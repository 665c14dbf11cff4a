/*
 * Shows the input for the name of a saved address, with its error below, and checks the length at
 * each change. It has no state of its own: the caller keeps both the text and the error and passes
 * them back in.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CustomInput } from '@/component/form/CustomInput';
import { ErrorText } from '@/component/text/ErrorText';
import { checkMaxLength } from '@/wallet/addressBook/labels';

interface Props {
  value: string;
  onValueChanged: (value: string) => void;
  error: string;
  /** Called with an empty text once the name is valid. */
  onError: (text: string) => void;
}

/** Name of a saved address. Text beyond the maximum length is rejected. */
export const TagNameInput = ({ value, onValueChanged, error, onError }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const enter = (text: string) => {
    // Returns before `onValueChanged`, so a text that is too long is dropped as a whole, not cut,
    // and the caller keeps the previous name.
    if (!checkMaxLength(text)) {
      onError(st('address_tag_too_long'));
      return;
    }
    onValueChanged(text);
    onError('');
  };
  return (
    <View style={style.cell}>
      <CustomInput label={st('address_tag_input_placeholder')} value={value} onTextChanged={enter} />
      {error !== '' && <ErrorText style={style.error}>{error}</ErrorText>}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 8 },
  error: { ...font.label, color: t.colorWarning },
}));
