import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { usePriceText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useChartMarkPrice } from '@/market/quotation/useChartMarkPrice';
import { setTickerPriceType, useTickerPriceType } from '@/market/tags/tickerPriceType';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';

interface Props {
  symbol: ExchangeSymbol;
  /** Kind of margin, only for perpetuals: coin-margined ones are displayed at 1 ÷ price. */
  mode?: GridFuturesMode;
  /** The pair is about to change: hides the price of the last one. */
  isLoading?: boolean;
  style?: StyleProp<TextStyle>;
}

/** Live price of a pair. A tap switches between the quote coin and the user's currency. */
export const Ticker = ({ symbol, mode, isLoading = false, style }: Props) => {
  const ownStyle = useStyle(styles);
  const num = useNum();
  const st = useStr();
  const priceText = usePriceText();
  const { currency } = useExchangeRate();
  const ticker = useDisplayedTicker(symbol, mode);
  const { isSelected: isMark, markPrice } = useChartMarkPrice(symbol);
  const latest = isMark ? markPrice : ticker?.latest;
  // The server sends no fiat value of the mark price: uses the exchange rate of the latest price.
  const fiat = isMark && ticker && latest ? (ticker.fiat * latest) / ticker.latest : ticker?.fiat;
  const isFiat = useTickerPriceType() === 'fiat' && Number.isFinite(fiat);
  const displayedPair = useSymbolForFuturesMode(symbol, mode);
  const hasPrice = !isLoading && latest !== undefined && Number.isFinite(latest);
  const price = () => (isFiat ? priceText(fiat) : num(latest ?? 0, priceFormat(displayedPair)));
  // No rolling digits: they are unreadable while moving.
  return (
    <TouchableOpacity
      // The user can have chosen the quote coin itself as their currency.
      accessibilityHint={currency === displayedPair.quoteDisplay ? undefined : st('coin_price_currency')}
      onPress={() => setTickerPriceType(isFiat ? 'quote' : 'fiat')}
      style={ownStyle.container}
    >
      <Text style={[ownStyle.price, style]}>{hasPrice ? price() : '--'}</Text>
      {isMark && <TagView>{st('coin_market_mark_price')}</TagView>}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  // Aligns the price with the start of the line, also in right-to-left languages.
  container: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: 8 },
  price: {
    ...font.figure,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
