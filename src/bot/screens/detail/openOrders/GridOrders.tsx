import { useMemo, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isClosing, isTrading } from '@/bot/card/botState';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { getBuySellInfoData, hasOrders } from '@/bot/detail/gridOrders';
import { _queryGridOrderOpenOrdersWithRestApi } from '@/bot/detail/records/exchangeOrders';
import { firstSideOf } from '@/bot/futuresGrid/hedge/sides';
import { isFullyHedgingByOrder } from '@/bot/futuresGrid/orderMode';
import { useBotOrder } from '@/bot/live/botOrders';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import { CardFigures } from '@/bot/screens/card/CardFigures';
import { HedgeSideChoice } from '@/bot/screens/detail/HedgeSideChoice';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { coinName } from '@/market/pair/coinName';
import { useQuery } from '@/network/query/useQuery';
import { balanceFigures } from './balanceFigures';
import { GridOrderRow } from './GridOrderRow';
import { OrderCounts } from './OrderCounts';

/** Balance and open orders of a grid. */
export const GridOrders = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { id, orderType, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const [side, setSide] = useState(firstSideOf(bot));
  // A hedge grid consists of a long and a short grid. The user selects whose orders are shown.
  const trend = hedge && side;
  const { data, isLoading, error, refetch } = useQuery({
    key: [...recordsKeyOf(id), 'openOrders', orderType, trend],
    queryFn: () => _queryGridOrderOpenOrdersWithRestApi(id, orderType, trend),
    enabled: isVisible,
    refetchInterval: 5000,
  });
  // The same bot as stored, without the live prices that `bot` has: otherwise all rows would render every second.
  const record = useBotOrder(id) ?? bot;
  const num = useNum();
  const readableRows = useMemo(
    () => data && getBuySellInfoData(record, data, st, num),
    [data, record, st, num],
  );
  // If the response has orders, but none is readable, an empty list would be wrong. Undefined shows an error instead.
  const isUnreadable = Boolean(data?.length) && !readableRows?.length && hasOrders(record);
  const rows = isUnreadable ? undefined : readableRows;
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
  // While a grid is closing, or its take-profit or stop-loss waits for the limit price, its only orders are to close the position.
  const isEnding = isClosing(record) || record.exchangeGridV4FuturesOrder?.tpsl_close_pending === true;
  const isFullyHedged = isFullyHedgingByOrder(bot);
  // Unlike a hedge grid, a fully hedged grid only holds coins, and a short position that offsets their price changes. It never
  // trades between its opening and closing.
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
  // These kinds of grids only place the orders nearest to the price, which a note explains. Older ones can place all of theirs.
  const placesNearestOnly = Boolean(gridSinceV3(record) ?? record.exchangeGridV4FuturesOrder ?? hedge);
  const needsNote = rows.length > 0 && placesNearestOnly && !isFullyHedged && !isEnding;
  return (
    <FlatList
      data={rows}
      keyExtractor={(_, i) => String(i)}
      renderItem={({ item }) => <GridOrderRow item={item} coin={coin} />}
      ListHeaderComponent={header}
      ListEmptyComponent={<EmptyComponent text={st('bot_detail_no_open_orders')} style={style.none} />}
      ListFooterComponent={
        needsNote ? <Text style={style.note}>{st('grid_detail_list_footer_text')}</Text> : undefined
      }
      contentContainerStyle={style.list}
    />
  );
};

const styles = createStyles((t) => ({
  list: { paddingBottom: 24 },
  held: { padding: 16 },
  none: { paddingTop: 48, paddingHorizontal: 16 },
  note: {
    paddingTop: 16,
    paddingHorizontal: 16,
    textAlign: 'center',
    ...font.label,
    color: t.secondary,
  },
}));
