import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Ticker } from '@/market/ticker/Ticker';
import { StableCoin } from '@/market/ticker/trade/StableCoin';
import { dollarDecimals } from './figures';
import { shownCoins } from './shownCoins';

interface Props {
  symbol: ExchangeSymbol;
  /** As it is shown. */
  ticker?: Ticker;
}

/** The price of a pair, and what that is in dollars where it is counted in another coin. */
export const PriceText = ({ symbol, ticker }: Props) => {
  const style = useStyle(styles);
  const { $num, $st } = useTranslators();
  const isKnown = ticker !== undefined && Number.isFinite(ticker.latest);
  const price = (
    <Text numberOfLines={1} style={style.price}>
      {isKnown ? $num(ticker.latest, { precision: symbol.precision, pad: true, subscriptZeros: true }) : '--'}
    </Text>
  );
  if (!isKnown || !Number.isFinite(ticker.fiat) || StableCoin.includes(shownCoins(symbol).quote))
    return price;
  return (
    <View style={style.column}>
      {price}
      <Text numberOfLines={1} style={style.dollars}>
        {$st('market_in_dollars', {
          price: $num(ticker.fiat, { precision: dollarDecimals(ticker.fiat), subscriptZeros: true }),
        })}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'flex-end', gap: 2 },
  price: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  dollars: { fontSize: 11, lineHeight: 14, fontVariant: ['tabular-nums'], color: t.secondary },
}));
