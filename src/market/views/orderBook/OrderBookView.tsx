/*
 * Shows bids and asks as two mirrored columns, with a menu for the price step above and `BSRatio`
 * below. `useOrderBookRows` supplies the book, its rows, the decimals and the state of the step
 * menu, so this view only arranges them. A step chosen in the menu goes back to that hook through
 * `steps`. Rows are drawn for a fixed number of places, whether or not the book has a level for
 * them.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { BSRatio } from './BSRatio';
import { PriceCell, QuantityCell } from './list/orderBookCells';
import type { OrderBookRow } from './list/orderBookRows';
import { useOrderBookRows } from './list/useOrderBookRows';
import { AnimatedPoppleView } from './PoppleView';
import { PrecisionDropdown } from './PrecisionDropdown';

/**
 * The level's fields are optional because a place without a level still gets a row, with "--" in
 * its cells and a bar of length 0.
 */
interface RowProps extends Partial<OrderBookRow> {
  side: 'buy' | 'sell';
  pricePrecision: number;
  quantityPrecision: number;
  /** Number shown in front of the row, 1 for the best price. Undefined if ranks are hidden. */
  rank?: number;
}

/**
 * The props are plain strings and numbers, so `memo` skips a row whose level has not changed, even
 * if the book is a new object. The bar comes first and is positioned absolutely, which puts it
 * behind the texts without taking up space in the row.
 */
const Row = memo(({ side, price, quantity, scale = 0, rank, ...precision }: RowProps) => {
  const style = useStyle(styles);
  return (
    <View style={[style.row, style[side]]}>
      <AnimatedPoppleView
        // Length of the bar: the total quantity up to this price, as a fraction of the maximum.
        scale={scale}
        from={side === 'buy' ? 'right' : 'left'}
        style={side === 'buy' ? style.buyBar : style.sellBar}
      />
      {rank !== undefined && <Text style={style.rank}>{rank}</Text>}
      <QuantityCell quantity={quantity} precision={precision.quantityPrecision} />
      <View style={style.space} />
      <PriceCell price={price} side={side} precision={precision.pricePrecision} />
    </View>
  );
});

interface Props {
  symbol: ExchangeSymbol;
  /** Number of rows per side. */
  rowCount?: number;
  /** Shows the rank of each row. */
  enableIndex?: boolean;
}

/** Order book with bids and asks next to each other, best prices first. */
export const OrderBookView = ({ symbol, rowCount = 10, enableIndex = false }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { displayedPair, steps, book, rows, pricePrecision, quantityPrecision } = useOrderBookRows(
    symbol,
    rowCount,
  );
  // Places come from `rowCount` and not from the book, which keeps the height constant. With 10
  // places and 7 bids, the last three rows show "--".
  const indexes = Array.from({ length: rowCount }, (_, index) => index);
  // The place also serves as key, so a row stays mounted when its price changes, and its bar
  // glides from the old length to the new one. Spreading an undefined level adds no props, which
  // covers both a missing book and a short side.
  return (
    <View>
      <View style={style.titles}>
        <ShrinkingText style={style.title}>
          {st('order_book_quantity', { coin: displayedPair.baseDisplay })}
        </ShrinkingText>
        <ShrinkingText style={style.title}>
          {st('order_book_price', { coin: displayedPair.quoteDisplay })}
        </ShrinkingText>
        <PrecisionDropdown {...steps} />
      </View>
      <LeftToRight style={style.sides}>
        {(['buy', 'sell'] as const).map((side) => (
          <View key={side} style={style.side}>
            {indexes.map((index) => (
              <Row
                key={index}
                side={side}
                pricePrecision={pricePrecision}
                quantityPrecision={quantityPrecision}
                rank={enableIndex ? index + 1 : undefined}
                {...rows?.[side === 'buy' ? 'bids' : 'asks'][index]}
              />
            ))}
          </View>
        ))}
      </LeftToRight>
      <BSRatio book={book} />
    </View>
  );
};

/**
 * `row-reverse` mirrors the asks, so that the prices of both sides meet in the middle, where the
 * bars start too. The bar colours append two hexadecimal digits for opacity (20 of 255, about 8%),
 * which needs theme colours in the form #rrggbb.
 */
const styles = createStyles((t) => ({
  titles: {
    height: 25,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  title: { flexShrink: 1, fontSize: 12, color: t.secondary },
  sides: { flexDirection: 'row', gap: 8 },
  side: { flex: 1 },
  row: { height: 22, alignItems: 'center', gap: 4 },
  buy: { flexDirection: 'row', paddingRight: 4 },
  sell: { flexDirection: 'row-reverse', paddingLeft: 4 },
  space: { flex: 1 },
  buyBar: { backgroundColor: `${t.increase}14` },
  sellBar: { backgroundColor: `${t.decrease}14` },
  rank: { width: 16, fontSize: 11, textAlign: 'center', color: t.secondary },
}));
