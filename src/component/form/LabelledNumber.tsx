import { StyleSheet, View } from 'react-native';
import { FloatingLabel, type FloatingLabelProps } from './FloatingLabel';
import { NumberInput, type NumberInputProps } from './NumberInput';

interface Props extends Omit<NumberInputProps, 'style'> {
  isFocused: boolean;
  label: Omit<FloatingLabelProps, 'isRaised'>;
}

/** A number with its floating label, which keeps clear of whatever else the box around them holds. */
export const LabelledNumber = ({ isFocused, label, ...input }: Props) => (
  <View style={styles.cell}>
    <NumberInput aria-label={label.text} {...input} style={styles.number} />
    <FloatingLabel {...label} isRaised={isFocused || Boolean(input.value) || Boolean(input.placeholder)} />
  </View>
);

const styles = StyleSheet.create({
  cell: { flex: 1, minWidth: 0, height: '100%' },
  number: { height: '100%', borderWidth: 0 },
});
