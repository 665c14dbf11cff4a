/*
 * Shows asks, the latest price and bids in a fixed height, and sends a tapped price to the order
 * form as a device event. The available height and the selected side determine the number of rows,
 * which is passed to `useOrderBookRows`; its result supplies the rows, the decimals, the precision
 * steps and the book for the ratio bar. The selected side is local state, changed by the switcher
 * in the footer. The height constants feed both the row calculation and the styles, so they have
 * to match what is rendered.
 */
import { memo, useState } from 'react';
import { DeviceEventEmitter, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingView } from '@/component/loading/LoadingView';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { usePriceChange } from '@/component/text/usePriceChange';
import { VolatileText } from '@/component/text/VolatileText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { keepKeyboardOpen } from '@/platform/page/typing';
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

/** Enters a price into the form, where `PriceInput` listens to this event. */
const emitPrice = (price: number) => DeviceEventEmitter.emit(FUTURE_ORDER_BOOK, price);

/**
 * `side` is also used as a key of `styles`, so its values must match the names of the `buy` and
 * `sell` styles there.
 */
interface RowProps extends OrderBookRow {
  side: 'buy' | 'sell';
  pricePrecision: number;
  quantityPrecision: number;
}

/**
 * The caller spreads each row into single props, so `memo` can skip a row whose values are
 * unchanged even if its row object is new. A callback or object created on each render and passed
 * as a prop would defeat this.
 */
const Row = memo(({ side, price, quantity, scale, pricePrecision, quantityPrecision }: RowProps) => {
  const style = useStyle(styles);
  return (
    // Not in the tab order, as there are many prices that change constantly. Keyboard users can type a price instead.
    <TouchableOpacity {...keepKeyboardOpen} tabIndex={-1} onPress={() => emitPrice(price)}>
      <PoppleView scale={scale} style={[style.bar, style[side]]}>
        <View style={style.row}>
          <PriceCell price={price} side={side} precision={pricePrecision} />
          <QuantityCell quantity={quantity} precision={quantityPrecision} />
        </View>
      </PoppleView>
    </TouchableOpacity>
  );
});

/** `symbol` is the traded pair. `displayedPair` determines the decimals, and differs for coin-margined pairs. */
const LatestPrice = ({
  symbol,
  displayedPair,
}: {
  symbol: ExchangeSymbol;
  displayedPair: ExchangeSymbol;
}) => {
  const style = useStyle(styles);
  const num = useNum();
  // Undefined without a ticker. A missing price and 0 are treated alike: the button is disabled
  // and shows "--".
  const price = useDisplayedTicker(symbol)?.latest;
  const { isPriceUp } = usePriceChange(price);
  return (
    <TouchableOpacity
      {...keepKeyboardOpen}
      disabled={!price}
      onPress={() => price && emitPrice(price)}
      style={style.latest}
    >
      <VolatileText value={isPriceUp ? 1 : -1} maxFontSizeMultiplier={1.4} style={style.latestText}>
        {price ? num(price, priceFormat(displayedPair)) : '--'}
      </VolatileText>
    </TouchableOpacity>
  );
};

/**
 * Height of a row in the styles as well as in the calculation of how many rows fit.
 */
const rowHeight = 20;
const latestHeight = 28;
/** Includes the gap below. */
const fundingHeight = 15 + FuturesOrderBookGap;
/**
 * Also the line height of the titles, which centres their single line.
 */
const titleHeight = 16;
/** Height of everything except the rows and the funding rate. */
const fixedHeight =
  titleHeight +
  latestHeight +
  BSRatioMarginTop +
  BSRatioHeight +
  OrderBookFooterHeight +
  3 * FuturesOrderBookGap;

interface Props {
  symbol: ExchangeSymbol;
  /** Determines the number of rows. */
  height?: number;
}

/** Order book next to the order form of a spot or futures page. A tap on a price enters it into the form. */
export const FuturesOrderBook = ({ symbol, height = 400 }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  // Undefined shows both sides.
  const [side, setSide] = useState<SideFilter>();
  // The three gaps in `fixedHeight` separate titles, list, ratio bar and footer. Futures pairs
  // have the funding rate as a fifth element, so its height and one more gap are subtracted.
  const availableHeight = height - fixedHeight - (symbol.isSpot ? 0 : fundingHeight);
  // Rounds down, so that no row is cut off: 215 available pixels give 10 rows. The minimum of 2
  // leaves one row for each side, even if the book then exceeds `height`.
  const fittingRows = Math.max(2, Math.floor(availableHeight / rowHeight));
  // A single side gets all rows, while two sides share them equally. With 11 fitting rows, one
  // side shows 11, but both show 5 each and the space of one row stays free.
  const rowCount = side ? fittingRows : Math.floor(fittingRows / 2);
  const { displayedPair, steps, book, rows, ...precision } = useOrderBookRows(symbol, rowCount);
  // Applies even if a side has fewer rows, so that the latest price doesn't move. The asks are
  // reversed and aligned to the bottom, which puts their first row next to the latest price.
  const listHeight = { height: rowCount * rowHeight };
  // Equals the height of the loaded list, so nothing jumps when the rows arrive. With 10 fitting
  // rows, both sides take 5 * 20 * 2 + 28 = 228, and a single side 10 * 20 + 28 = 228.
  const loadingHeight = rowCount * rowHeight * (side ? 1 : 2) + latestHeight;
  return (
    <View style={style.book}>
      {!symbol.isSpot && <RatesCountdownView symbol={symbol} />}
      <View style={style.titles}>
        <Text maxFontSizeMultiplier={1} style={style.title}>
          {st('order_book_price', { coin: displayedPair.quoteDisplay })}
        </Text>
        <ShrinkingText maxFontSizeMultiplier={1} style={[style.title, style.long]}>
          {st('order_book_quantity', { coin: displayedPair.baseDisplay })}
        </ShrinkingText>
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
          <LatestPrice symbol={symbol} displayedPair={displayedPair} />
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

/**
 * The suffix "14" of the bar colours is a hexadecimal opacity: 20 of 255, or about 8%.
 */
const styles = createStyles((t) => ({
  book: { gap: FuturesOrderBookGap },
  titles: { height: titleHeight, flexDirection: 'row', justifyContent: 'space-between', gap: 4 },
  title: { flexShrink: 0, fontSize: 10, lineHeight: titleHeight, color: t.secondary },
  /** Long names of coins are truncated. */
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
  // Aligns the price with the start of the line, also in right-to-left languages.
  latest: { height: latestHeight, justifyContent: 'center', alignItems: 'flex-start' },
  latestText: { fontSize: 16, fontWeight: '600', fontVariant: ['tabular-nums'] },
  footer: {
    height: OrderBookFooterHeight,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
}));
