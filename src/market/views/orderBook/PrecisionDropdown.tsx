/*
 * Shows the current price step as a text that opens a menu of the other choices. The selected step
 * belongs to the parent, which gets a new one through `setTickSize`.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector } from '@/component/choice/DropDownSelector';

/**
 * `tickSize` is compared with `===`, so it has to be exactly one of `choices` for an option to be
 * marked as selected.
 */
interface Props {
  choices: number[];
  tickSize: number;
  setTickSize: (step: number) => void;
}

/** Menu for the price step of an order book. */
export const PrecisionDropdown = ({ choices, tickSize, setTickSize }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // Such as "0.0₅1". The label below is for screen readers, and contains all zeros.
  const text = (step: number) => num(step, { subscriptZeros: true });
  // Options carry strings, so steps are converted both ways. This loses nothing: 0.0000001 becomes
  // "1e-7", which `Number` reads as the same value.
  return (
    <DropDownSelector
      label={st('order_book_step', { step: num(tickSize) })}
      options={choices.map((step) => ({
        value: String(step),
        label: text(step),
        selected: step === tickSize,
      }))}
      onSelect={({ value }) => setTickSize(Number(value))}
    >
      <Text style={style.text}>{text(tickSize)}</Text>
    </DropDownSelector>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
