import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { MarketPriceType, useMarketPriceType } from '@/base/currency/marketPriceType';
import { usePriceText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { StableCoin } from '@/market/ticker/StableCoin';
import type { Ticker } from '@/market/ticker/Ticker';
import { shownCoins } from './shownCoins';

interface Props {
  symbol: ExchangeSymbol;
  /** As it is shown. */
  ticker?: Ticker;
  /** Stands below in place of the second figure. */
  below?: ReactNode;
}

/** The price of a pair, and what that is in the user's currency. What the user prefers to read comes first. */
export const PriceText = ({ symbol, ticker, below }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  const priceText = usePriceText();
  const { currency } = useExchangeRate();
  const [priceType] = useMarketPriceType();
  const isKnown = ticker !== undefined && Number.isFinite(ticker.latest);
  const price = isKnown ? num(ticker.latest, priceFormat(symbol)) : '--';
  const { quote } = shownCoins(symbol);
  const isSame = currency === 'USD' && StableCoin.includes(quote);
  const isValueWanted = priceType === MarketPriceType.fiat;
  const value =
    isKnown && Number.isFinite(ticker.fiat) && (isValueWanted || !isSame)
      ? priceText(ticker.fiat)
      : undefined;
  const isValueFirst = isValueWanted && value !== undefined;
  const first = (
    <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={style.price}>
      {isValueFirst ? value : price}
    </Text>
  );
  if (!below && (value === undefined || isSame)) return first;
  return (
    <View style={style.column}>
      {first}
      {below ?? (
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={style.second}>
          {isValueFirst ? `${price} ${quote}` : value}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'flex-end', gap: 2 },
  price: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
  second: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
}));
