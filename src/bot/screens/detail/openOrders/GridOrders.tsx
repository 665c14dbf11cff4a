import { useMemo, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { $num, useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/bot/card/BotPresentation';
import { isClosing, isTrading } from '@/bot/card/botState';
import { amountFigure, priceFigure, textFigure, unknownText } from '@/bot/card/figureTexts';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { getBuySellInfoData, hasOrders, type OrderPair } from '@/bot/detail/gridOrders';
import { _queryGridOrderOpenOrdersWithRestApi } from '@/bot/detail/records/exchangeOrders';
import { firstSideOf, type HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { compactLiquidationText } from '@/bot/futuresGrid/liquidationText';
import { isFullyHedgingByOrder, isFuturesCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import { runningGridOf } from '@/bot/grid/runningGrid';
import { useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf } from '@/bot/read/gridOf';
import { gridSinceV3, isNewerGrid } from '@/bot/read/newerGrids';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { HedgeSideChoice } from '@/bot/screens/detail/HedgeSideChoice';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** Position of a futures grid, with its side. For coin-margined grids, a negative value is a short position. */
const positionOf = (bot: ExchangeOrder, grid: FuturesGridOrder): Figure => {
  const { position, trend, latestPrice, symbolForUI } = grid;
  if (isFuturesCMModeByOrder(bot)) {
    // The pair is traded as "USDT.PERP/BTC", and displayed as BTC/USDT. `latestPrice` is that of the traded pair, so it converts
    // the position into BTC. What is long in one of the pairs is short in the other.
    const value = latestPrice ? new SafeDecimal(position).times(-1).times(latestPrice) : undefined;
    const coin = symbolForUI?.baseDisplay ?? coinName(bot.quote);
    return {
      title: $st('order_detail_place_header_confirmed_value'),
      value: value ? $num(value, { precision: 8 }) : unknownText,
      unit: coin,
    };
  }
  const title = $st('grid_futures_cur_holding_position', { coin: coinName(bot.base) });
  // Neutral grids without a position show "--".
  if (position === 0) return textFigure(title, trend === 'no_trend' ? undefined : '0');
  if (Number.isNaN(position)) return textFigure(title, undefined);
  const side = $st(position < 0 ? 'tag_position_short' : 'tag_position_long');
  return {
    title,
    value: `${$num(position, { precision: 8 })} (${side})`,
    tone: position < 0 ? 'fall' : 'rise',
  };
};

/** `side` applies to hedges only. */
const balanceFigures = (bot: ExchangeOrder, side: HedgeSide): Figure[] => {
  const hedgeGrid = bot.exchangeGridV4FuturesHedgeGridOrder?.[side];
  const futures = bot.exchangeGridV4FuturesOrder ?? hedgeGrid;
  // One grid of a hedge can end before the other one.
  const hasEnded = hedgeGrid?.isRunning === false;
  if (futures)
    return [
      positionOf(bot, futures),
      textFigure($st('bot_card_liquidation'), hasEnded ? undefined : compactLiquidationText(futures)),
    ];
  const grid = gridOf(bot);
  if (!grid) return [];
  return [
    amountFigure($st('bot_detail_held', { coin: coinName(bot.base) }), grid.baseAmount, bot.base),
    amountFigure($st('bot_detail_held', { coin: coinName(bot.quote) }), grid.quoteAmount, bot.quote),
    priceFigure(
      $st(isNewerGrid(bot) ? 'card_field_breakeven' : 'order_average_cost'),
      runningGridOf(bot)?.cost ?? grid.avgOpenPrice,
      bot,
    ),
  ];
};

interface CellsProps {
  info?: OrderPair['buyInfo'];
  coin: string;
  isSale?: boolean;
}

const Cells = ({ info, coin, isSale }: CellsProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.cell}>
      <ShrinkingText style={[style.index, isSale ? style.sale : style.purchase]}>{info?.index}</ShrinkingText>
      <View style={style.numbers}>
        <ShrinkingText style={style.price}>{info?.price}</ShrinkingText>
        <ShrinkingText style={style.quantity}>{info?.quantity && `${info.quantity} ${coin}`}</ShrinkingText>
      </View>
    </View>
  );
};

const GridPlacedOrderItem = ({ item, coin }: { item: OrderPair; coin: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Cells info={item.buyInfo} coin={coin} />
      <View style={style.line} />
      <Cells info={item.sellInfo} coin={coin} isSale />
    </View>
  );
};

/** Number of buy and sell orders. */
const OrderCounts = ({ rows }: { rows: readonly OrderPair[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const buys = rows.filter(({ buyInfo }) => buyInfo).length;
  const sells = rows.filter(({ sellInfo }) => sellInfo).length;
  return (
    <View style={style.balance}>
      <Text style={style.quantity}>{st('bot_detail_orders_both', { buys, sells })}</Text>
      <View aria-hidden style={style.bar}>
        <View style={[style.buys, { flex: buys }]} />
        <View style={[style.sells, { flex: sells }]} />
      </View>
    </View>
  );
};

/** Balance and open orders of a grid. */
export const GridOrders = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { id, orderType, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const [side, setSide] = useState(firstSideOf(bot));
  // Only hedges have separate orders for each side.
  const trend = hedge && side;
  const { data, isLoading, error, refetch } = useQuery({
    key: [...recordsKeyOf(id), 'openOrders', orderType, trend],
    queryFn: () => _queryGridOrderOpenOrdersWithRestApi(id, orderType, trend),
    enabled: isVisible,
    refetchInterval: 5000,
  });
  // The stored record, without live prices: otherwise all rows would render every second.
  const record = useBotOrder(id) ?? bot;
  const num = useNum();
  const readableRows = useMemo(
    () => data && getBuySellInfoData(record, data, st, num),
    [data, record, st, num],
  );
  // If no order of the response is readable, it is unknown whether there are any.
  const rows = data?.length && !readableRows?.length && hasOrders(record) ? undefined : readableRows;
  const figures = balanceFigures(bot, side);
  const coin = coinName(bot.exchangeGridV4FuturesOrder?.symbolForUI?.base ?? bot.base);
  const header = (
    <>
      {hedge && <HedgeSideChoice side={side} onChoose={setSide} />}
      {figures.length > 0 && (
        <View style={style.held}>
          <CardFigures figures={figures} />
        </View>
      )}
      {rows !== undefined && rows.length > 0 && <OrderCounts rows={rows} />}
    </>
  );
  // The only orders of a grid that ends, or whose stop was reached, close its position.
  const isEnding = isClosing(record) || record.exchangeGridV4FuturesOrder?.tpsl_close_pending === true;
  const isFullyHedged = isFullyHedgingByOrder(bot);
  // Between its opening and closing, a fully hedged grid never trades: its short position offsets all coins that it holds.
  if (isFullyHedged && isTrading(bot) && !isEnding)
    return (
      <>
        {header}
        <EmptyComponent text={st('fully_hedging_grid_pro_detail_tips')} style={style.none} />
      </>
    );
  if (!rows)
    return (
      <>
        {header}
        <PageLoadingOrError isLoading={isLoading && !data} error={error} onRetry={refetch} />
      </>
    );
  // Older grids can have all of their orders in the market.
  const placesNearestOnly = gridSinceV3(record) ?? record.exchangeGridV4FuturesOrder ?? hedge;
  return (
    <FlatList
      data={rows}
      keyExtractor={(_, i) => String(i)}
      renderItem={({ item }) => <GridPlacedOrderItem item={item} coin={coin} />}
      ListHeaderComponent={header}
      ListEmptyComponent={<EmptyComponent text={st('bot_detail_no_open_orders')} style={style.none} />}
      ListFooterComponent={
        rows.length && placesNearestOnly && !isFullyHedged && !isEnding ? (
          <Text style={style.note}>{st('grid_detail_list_footer_text')}</Text>
        ) : undefined
      }
      contentContainerStyle={style.list}
    />
  );
};

const styles = createStyles((t) => ({
  list: { paddingBottom: 24 },
  held: { padding: 16 },
  balance: { gap: 4, paddingHorizontal: 16, paddingBottom: 12 },
  bar: { flexDirection: 'row', gap: 2, height: 4 },
  buys: { borderRadius: 2, backgroundColor: t.increase },
  sells: { borderRadius: 2, backgroundColor: t.decrease },
  none: { paddingTop: 48, paddingHorizontal: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16, paddingVertical: 6 },
  line: { width: 1, alignSelf: 'stretch', backgroundColor: t.divider },
  cell: { flex: 1, flexDirection: 'row', justifyContent: 'space-between', gap: 4 },
  index: { ...font.label, fontVariant: ['tabular-nums'] },
  purchase: { color: t.increase },
  sale: { color: t.decrease },
  numbers: { flexShrink: 1, alignItems: 'flex-end' },
  price: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  quantity: { ...font.tag, color: t.secondary, fontVariant: ['tabular-nums'] },
  note: {
    paddingTop: 16,
    paddingHorizontal: 16,
    textAlign: 'center',
    ...font.label,
    color: t.secondary,
  },
}));
