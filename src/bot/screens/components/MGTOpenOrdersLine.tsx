/*
 * Lays out a price ladder as a table of price, amount and average entry price. `ladderRows` merges
 * the orders with the price marks, and the presence of an amount then decides whether a row
 * becomes an order with a bar or a dashed line across the table. The bar scale, the first order's
 * price and the reference price are computed once per render from the props and shared by all
 * order rows.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { getSpreadPercent, type LadderRow, ladderRows, MTGFuturesDirection } from '@/bot/martingale/ladder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';

interface Props {
  /**
   * Must arrive with the highest price first, because the first order of the round is picked from
   * one end of this list by `trend`.
   */
  allOrders: readonly LadderRow[];
  /** Distances are relative to the first order in a preview, and to the current price for a running bot. */
  from: 'preview' | 'detail';
  trend: string;
  symbol: ExchangeSymbol;
  /**
   * The distances in a running bot are measured from this. In a preview they don't depend on it.
   */
  currentPrice?: Numeric;
  /**
   * Not read by name here: it reaches `ladderRows` with the whole props object.
   */
  estimateLiquidationPrice?: Numeric;
}

/** Orders of a martingale round, sorted by price. The bars compare their amounts. */
export const MGTOpenOrdersLine = (props: Props) => {
  const { allOrders, from, trend, symbol, currentPrice } = props;
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  // Contains the current price and the liquidation price as rows without an amount.
  const rows = ladderRows(allOrders, props);
  // The leading 0 keeps the result at 0 for an empty list, where `Math.max` alone would give
  // -Infinity.
  const maxAmount = Math.max(0, ...allOrders.map(({ amount }) => toNumberOrZero(amount)));
  // The highest price comes first: longs start there, shorts at the lowest one.
  const firstOrderPrice = (trend === GridFuturesTrend.long ? allOrders[0] : allOrders.at(-1))?.price ?? 0;
  // For orders at 100, 95 and 90, a long preview measures from 100 and a short one from 90.
  const referencePrice = from === 'preview' ? firstOrderPrice : toNumberOrZero(currentPrice);
  const price = (value: number) => num(value, priceFormat(symbol));

  // Draws a row that has no amount. A price of 0 or none appears as "--", while the line and its
  // label stay.
  const renderPriceLine = (row: LadderRow) => {
    // Any other row without an amount is labelled and coloured as the liquidation price.
    const isCurrentPrice = row.direction === MTGFuturesDirection.curPrice;
    return (
      <View key={isCurrentPrice ? 'now' : 'liquidation'} style={style.mark}>
        <Text style={[style.price, isCurrentPrice ? style.current : style.liquidation]}>
          {row.price ? price(row.price) : '--'}
        </Text>
        <View style={[style.dashes, isCurrentPrice ? style.currentDashes : style.liquidationDashes]} />
        <Text style={[style.note, isCurrentPrice ? style.current : style.liquidation]}>
          {st(isCurrentPrice ? 'bot_price_check_current' : 'martingale_ladder_liquidation')}
        </Text>
      </View>
    );
  };
  // The index is part of the key because two orders may have the same price. Bars are scaled to
  // the largest amount: with a maximum of 1000, an order of 250 fills 25%, and one of 10 would
  // fill 1% but is raised to 2%. An amount of 0 gets no bar, which also avoids dividing by a
  // maximum of 0.
  const renderOrder = (row: LadderRow, index: number) => {
    // In a long round, a buy compares false with false and counts as opening, while a sell
    // compares true with false and leaves the average column empty. In a short round it is the
    // other way round. An opening order without an average price shows "--".
    const { amount = 0, avgDealPrice, done, side } = row;
    // Closing orders don't change the average entry price.
    const isOpening = (side === 'sell') === (trend === GridFuturesTrend.short);
    return (
      <View key={`${row.price} ${index}`} style={[style.row, done && style.done]}>
        <View style={style.prices}>
          <Text style={style.price}>{price(row.price)}</Text>
          <Text style={style.note}>
            {from === 'preview' && row.price === firstOrderPrice
              ? st('martingale_ladder_first')
              : getSpreadPercent(row.price, referencePrice)}
          </Text>
        </View>
        <View style={style.order}>
          <View style={style.labels}>
            <Text style={style.amount}>
              {num(amount, { precision: symbol.amount, coin: symbol.baseDisplay, subscriptZeros: true })}
            </Text>
            {from === 'detail' && (
              <Text style={[style.note, !done && style.pending]}>
                {st(done ? 'martingale_ladder_done' : 'martingale_ladder_waiting')}
              </Text>
            )}
          </View>
          <View
            style={[
              style.bar,
              side === 'sell' && style.sale,
              // At least 2%, so that small orders stay visible.
              { width: `${amount > 0 ? Math.max(2, (amount / maxAmount) * 100) : 0}%` },
            ]}
          />
        </View>
        <Text style={[style.note, style.average]}>
          {isOpening && (avgDealPrice ? price(avgDealPrice) : '--')}
        </Text>
      </View>
    );
  };

  // The header reuses the column styles of the order rows, so titles and values line up. Rows are
  // told apart by `undefined`, not by a falsy amount, so an order with an amount of 0 is still
  // drawn as an order.
  return (
    <View>
      <View style={style.header}>
        <Text style={[style.note, style.prices]}>{st('word_price')}</Text>
        <Text style={[style.note, style.order]}>{st('bot_card_amount')}</Text>
        <Text style={[style.note, style.averageTitle]}>{st('word_average_price')}</Text>
      </View>
      {rows.map((row, index) => (row.amount === undefined ? renderPriceLine(row) : renderOrder(row, index)))}
    </View>
  );
};

/**
 * The outer columns are 84 wide and the middle one takes the rest. The percentage widths of the
 * bars refer to that middle column, so bars are comparable only while all rows share these widths.
 */
const styles = createStyles((t) => ({
  header: { flexDirection: 'row', alignItems: 'flex-end', gap: 12, paddingBottom: 4 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 4 },
  done: { opacity: 0.5 },
  prices: { width: 84 },
  price: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  order: { flex: 1, gap: 4 },
  labels: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  pending: { fontWeight: '600', color: t.accent },
  amount: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  bar: { height: 4, borderRadius: 2, backgroundColor: t.increase },
  sale: { backgroundColor: t.decrease },
  average: { width: 84, textAlign: 'right' },
  // A single word in some languages, which can be wider than the column.
  averageTitle: { minWidth: 84, flexShrink: 1, textAlign: 'right' },
  mark: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
  dashes: { flex: 1, borderTopWidth: 1, borderStyle: 'dashed' },
  current: { color: t.accent },
  currentDashes: { borderColor: t.secondarySub },
  liquidation: { color: t.error },
  liquidationDashes: { borderColor: t.error },
}));
