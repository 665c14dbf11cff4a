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
import { displayCoinsOf } from './displayCoinsOf';

interface Props {
  symbol: ExchangeSymbol;
  /** As displayed: inverted for coin-margined pairs. */
  ticker?: Ticker;
  /** Replaces the second price. */
  below?: ReactNode;
}

/**
 * Price of a pair in its quote coin and in the user's currency. The preferred one comes first. Rows leave enough space for it, so
 * that it needs no `numberOfLines`, which would slow down scrolling: browsers clip each such text separately.
 */
export const PriceText = ({ symbol, ticker, below }: Props) => {
  const style = useStyle(styles);
  const num = useNum();
  const priceText = usePriceText();
  const { currency } = useExchangeRate();
  const [priceType] = useMarketPriceType();
  const hasPrice = ticker !== undefined && Number.isFinite(ticker.latest);
  const price = hasPrice ? num(ticker.latest, priceFormat(symbol)) : '--';
  const { quote } = displayCoinsOf(symbol);
  // `ticker.fiat` is in dollars, and `priceText` converts it to the user's currency.
  const fiatText = hasPrice && Number.isFinite(ticker.fiat) ? priceText(ticker.fiat) : undefined;
  const isFiatFirst = priceType === MarketPriceType.fiat && fiatText !== undefined;
  // Both prices are the same then, so only the preferred one is displayed.
  const isSameCurrency = currency === 'USD' && StableCoin.includes(quote);
  const hasSecondPrice = fiatText !== undefined && !isSameCurrency;
  const first = (
    <Text maxFontSizeMultiplier={1.3} style={style.price}>
      {isFiatFirst ? fiatText : price}
    </Text>
  );
  if (!below && !hasSecondPrice) return first;
  return (
    <View style={style.column}>
      {first}
      {below ?? (
        <Text maxFontSizeMultiplier={1.3} style={style.second}>
          {isFiatFirst ? `${price} ${quote}` : fiatText}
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
