/*
 * Formats the length of a text and its limit with `useNum` and shows them right-aligned, such as
 * "12 / 200".
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Shows the number of characters and the maximum below a field. */
export const TextCount = ({ text, maxLength }: { text: string; maxLength: number }) => {
  // `length` counts UTF-16 units, so a character outside the basic plane, such as most emoji, adds
  // 2.
  const num = useNum();
  return <Text style={useStyle(styles).count}>{`${num(text.length)} / ${num(maxLength)}`}</Text>;
};

const styles = createStyles((t) => ({
  count: {
    paddingTop: 4,
    ...font.label,
    textAlign: 'right',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
}));
