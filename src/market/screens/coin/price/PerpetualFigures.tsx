/*
 * Shows mark price, index price and funding rate of a perpetual as separate lines of text, all in
 * the caller's `style`. One futures index feeds them: its two prices are converted for the pair's
 * futures mode and then formatted, while a hook turns it into the funding text. A tap on the
 * funding line opens the funding rate page with the same index.
 */
import { Text } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { useFundingRateText } from '@/market/views/orderBook/useFundingRate';

interface Props {
  symbol: ExchangeSymbol;
  style: object;
}

/** By which prices a perpetual is valued, and what it costs to hold it. */
export const PerpetualFigures = ({ symbol, style }: Props) => {
  const st = useStr();
  const num = useNum();
  const { base, quote, options } = symbol;
  const index = useFuturesIndex({ base, quote, isActive: usePageActive() });
  const shown = useSymbolForFuturesMode(symbol, options?.futuresMode);
  const funding = useFundingRateText(symbol, index);
  // An index that hasn't arrived and a price of 0 both give '--'. So 0 never reaches the
  // conversion, where a coin-margined price is inverted.
  const price = (value?: number) =>
    value ? num(parsePriceForMode(value, shown, options?.futuresMode), priceFormat(shown)) : '--';
  return (
    <>
      <Text style={style}>{`${st('coin_market_mark')}: ${price(index?.mark_price)}`}</Text>
      <Text style={style}>{`${st('coin_market_index')}: ${price(index?.index_price)}`}</Text>
      <DottedUnderlineText
        value={`${st('order_book_funding')}: ${funding}`}
        onPress={() => navigate('FundingRatePage', { symbol, pair: symbol.symbol, initFutures: index })}
        textStyle={style}
      />
    </>
  );
};
