/*
 * Shows the current quote coin and offers all `quotes` in a drop-down. The component keeps no
 * selection of its own: a choice goes out through `onQuoteChange`, and the text changes only once
 * the parent passes a new `quote`.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector } from '@/component/choice/DropDownSelector';

interface Props {
  quotes: readonly string[];
  /**
   * If this is in none of the `quotes`, no option is marked as selected.
   */
  quote: string;
  onQuoteChange: (quote: string) => void;
}

/** Menu for the quote coin of the listed pairs. */
export const QuotePopover = ({ quotes, quote, onQuoteChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <DropDownSelector
      label={st('market_quote', { quote })}
      options={quotes.map((value) => ({ value, label: value, selected: value === quote }))}
      onSelect={({ value }) => onQuoteChange(value)}
      style={style.button}
    >
      <Text style={style.quote}>{quote}</Text>
    </DropDownSelector>
  );
};

const styles = createStyles((t) => ({
  button: { height: 44 },
  quote: { ...font.body, fontWeight: '600', color: t.accent },
}));
