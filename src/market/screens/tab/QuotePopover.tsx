import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { CheckMenu } from '@/market/screens/list/header/CheckMenu';

interface Props {
  quotes: readonly string[];
  quote: string;
  onQuoteChange: (quote: string) => void;
}

/** Chooses the coin in which the listed pairs are priced. */
export const QuotePopover = ({ quotes, quote, onQuoteChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <CheckMenu
      label={st('market_quote', { quote })}
      options={quotes.map((key) => ({ key, title: key }))}
      chosen={quote}
      onChoose={onQuoteChange}
    >
      <View style={style.button}>
        <Text style={style.quote}>{quote}</Text>
        <ChevronDown size={14} color={secondary} />
      </View>
    </CheckMenu>
  );
};

const styles = createStyles((t) => ({
  button: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  quote: { ...font.body, fontWeight: '600', color: t.accent },
}));
