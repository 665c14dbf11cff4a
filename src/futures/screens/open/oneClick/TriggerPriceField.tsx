import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TriggerPriceInput } from '@/futures/screens/open/TriggerPriceInput';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Props {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as displayed, with its prices. */
  displayedPair: ExchangeSymbol;
  value: string;
  onTextChanged: (price: string) => void;
}

/** Inserts the latest price, or "" if it is unknown. Subscribes to it on its own, so that updates don't render the form. */
const LatestButton = ({ symbol, displayedPair, onTextChanged }: Omit<Props, 'value'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const latest = useDisplayedTicker(symbol)?.latest;
  const fill = () =>
    onTextChanged(
      latest ? new SafeDecimal(latest).toFixed(displayedPair.precision, SafeDecimal.ROUND_DOWN) : '',
    );
  return (
    <TouchableOpacity role="button" hitSlop={12} onPress={fill}>
      <Text style={style.latest}>{st('one_click_use_latest')}</Text>
    </TouchableOpacity>
  );
};

/** The trigger price of a one-click opening. */
export const TriggerPriceField = ({ value, ...props }: Props) => (
  <TriggerPriceInput
    // `TriggerPriceInput` expects the displayed pair as its `symbol`.
    symbol={props.displayedPair}
    traded={props.symbol}
    label={useStr()('word_trigger_price')}
    value={value}
    onTextChanged={props.onTextChanged}
    // Prices that are tapped in the order book are entered here, even without the focus.
    takesTappedPrices="unlessTyping"
    suffix={<LatestButton {...props} />}
  />
);

const styles = createStyles((t) => ({
  latest: { ...font.label, fontWeight: '600', color: t.accent },
}));
