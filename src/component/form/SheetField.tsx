import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CustomInput, type CustomInputProps } from './CustomInput';

interface Props extends Omit<CustomInputProps, 'style' | 'theme' | 'borderColor' | 'labelStyle'> {
  /** What is wrong with the text. */
  error?: string;
  /** Stands below the field while nothing is wrong. */
  hint?: string;
}

/** A text field of a sheet, and below it what is wrong. It keeps the keyboard until its text is taken. */
export const SheetField = ({ error, hint, ...input }: Props) => {
  const style = useStyle(styles);
  const isWrong = error !== undefined;
  const below = error ?? hint;
  return (
    <View style={style.cell}>
      <CustomInput
        autoCorrect={false}
        submitBehavior="submit"
        // Browsers go by the older name.
        blurOnSubmit={false}
        {...input}
        aria-invalid={isWrong}
        style={style.input}
      />
      {below !== undefined && (
        <Text role={isWrong ? 'alert' : undefined} style={[style.below, isWrong && style.wrong]}>
          {below}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 8 },
  input: { minHeight: 46 },
  below: { fontSize: 12, lineHeight: 16, color: t.secondary },
  wrong: { color: t.error },
}));
