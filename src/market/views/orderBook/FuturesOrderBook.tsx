import { memo, useState } from 'react';
import { DeviceEventEmitter, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingView } from '@/component/loading/LoadingView';
import { FigureText } from '@/component/text/FigureText';
import { usePriceChange } from '@/component/text/usePriceChange';
import { VolatileText } from '@/component/text/VolatileText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { useShownTicker } from '@/market/ticker/useShownTicker';
import { keepsTyping } from '@/platform/page/typing';
import { BSRatio } from './BSRatio';
import { FUTURE_ORDER_BOOK } from './futureOrderBookEvent';
import { PriceCell, QuantityCell } from './list/orderBookCells';
import type { OrderBookRow } from './list/orderBookRows';
import { useOrderBookRows } from './list/useOrderBookRows';
import { OrderBookSwitcher } from './OrderBookSwitcher';
import { PoppleView } from './PoppleView';
import { PrecisionDropdown } from './PrecisionDropdown';
import { RatesCountdownView } from './RatesCountdownView';
import type { SideFilter } from './SideFilter';
import { BSRatioHeight, BSRatioMarginTop, FuturesOrderBookGap, OrderBookFooterHeight } from './sizes';

const choosePrice = (price: number) => DeviceEventEmitter.emit(FUTURE_ORDER_BOOK, price);

interface RowProps extends OrderBookRow {
  side: 'buy' | 'sell';
  pricePrecision: number;
  amountPrecision: number;
}

const Row = memo(({ side, price, quantity, scale, pricePrecision, amountPrecision }: RowProps) => {
  const style = useStyle(styles);
  return (
    // Prices come and go: keys would have to pass them all, and lose their place. The form takes typed ones.
    <TouchableOpacity {...keepsTyping} tabIndex={-1} onPress={() => choosePrice(price)}>
      <PoppleView scale={scale} style={[style.bar, style[side]]}>
        <View style={style.row}>
          <PriceCell price={price} side={side} precision={pricePrecision} />
          <QuantityCell quantity={quantity} precision={amountPrecision} />
        </View>
      </PoppleView>
    </TouchableOpacity>
  );
});

/** `shown`: the pair by whose prices the user knows it. */
const LatestPrice = ({ symbol, shown }: { symbol: ExchangeSymbol; shown: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const num = useNum();
  const price = useShownTicker(symbol)?.latest;
  const { isPriceUp } = usePriceChange(price);
  return (
    <TouchableOpacity
      {...keepsTyping}
      disabled={!price}
      onPress={() => price && choosePrice(price)}
      style={style.latest}
    >
      <VolatileText value={isPriceUp ? 1 : -1} maxFontSizeMultiplier={1.4} style={style.latestText}>
        {price ? num(price, priceFormat(shown)) : '--'}
      </VolatileText>
    </TouchableOpacity>
  );
};

const rowHeight = 20;
const latestHeight = 28;
/** With the gap below it. */
const fundingHeight = 15 + FuturesOrderBookGap;
const titleHeight = 16;
const fixedHeight =
  titleHeight +
  latestHeight +
  BSRatioMarginTop +
  BSRatioHeight +
  OrderBookFooterHeight +
  3 * FuturesOrderBookGap;

interface Props {
  symbol: ExchangeSymbol;
  /** The book shows as many prices as fit. */
  height?: number;
}

/** The book beside an order form. A tap on a price takes it over into the form. */
export const FuturesOrderBook = ({ symbol, height = 400 }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const [side, setSide] = useState<SideFilter>();
  const room = height - fixedHeight - (symbol.isSpot ? 0 : fundingHeight);
  const fitting = Math.max(2, Math.floor(room / rowHeight));
  const rowCount = side ? fitting : Math.floor(fitting / 2);
  const { shown, steps, book, rows, ...precision } = useOrderBookRows(symbol, rowCount);
  const listHeight = { height: rowCount * rowHeight };
  const loadingHeight = rowCount * rowHeight * (side ? 1 : 2) + latestHeight;
  return (
    <View style={style.book}>
      {!symbol.isSpot && <RatesCountdownView symbol={symbol} />}
      <View style={style.titles}>
        <Text maxFontSizeMultiplier={1} style={style.title}>
          {st('order_book_price', { coin: shown.quoteDisplay })}
        </Text>
        <FigureText maxFontSizeMultiplier={1} style={[style.title, style.long]}>
          {st('order_book_quantity', { coin: shown.baseDisplay })}
        </FigureText>
      </View>
      {rows ? (
        <View>
          {side !== 'buy' && (
            <View style={[style.asks, listHeight]}>
              {rows.asks.toReversed().map((row) => (
                <Row key={row.price} side="sell" {...row} {...precision} />
              ))}
            </View>
          )}
          <LatestPrice symbol={symbol} shown={shown} />
          {side !== 'sell' && (
            <View style={listHeight}>
              {rows.bids.map((row) => (
                <Row key={row.price} side="buy" {...row} {...precision} />
              ))}
            </View>
          )}
        </View>
      ) : (
        <View style={{ height: loadingHeight }}>
          <LoadingView size={24} />
        </View>
      )}
      <BSRatio book={book} />
      <View style={style.footer}>
        <PrecisionDropdown {...steps} />
        <OrderBookSwitcher value={side} onChange={setSide} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  book: { gap: FuturesOrderBookGap },
  titles: { height: titleHeight, flexDirection: 'row', justifyContent: 'space-between', gap: 4 },
  title: { flexShrink: 0, fontSize: 10, lineHeight: titleHeight, color: t.secondary },
  /** A coin's name can take more than its share. */
  long: { flexShrink: 1 },
  asks: { justifyContent: 'flex-end' },
  row: {
    flex: 1,
    height: rowHeight,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  bar: { end: 0 },
  buy: { backgroundColor: `${t.increase}14` },
  sell: { backgroundColor: `${t.decrease}14` },
  // A figure alone would start at the left, also where lines start at the right.
  latest: { height: latestHeight, justifyContent: 'center', alignItems: 'flex-start' },
  latestText: { fontSize: 16, fontWeight: '600', fontVariant: ['tabular-nums'] },
  footer: {
    height: OrderBookFooterHeight,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
}));
