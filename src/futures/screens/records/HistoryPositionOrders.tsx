import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import type { RouteParams } from '@/base/route/params';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import { usePositionMode } from '@/futures/account/positionMode';
import { type EndedPosition, useEndedPosition } from '@/futures/records/endedPositions';
import { liquidationOf } from '@/futures/records/liquidation';
import { type PositionOrder, usePositionOrderList } from '@/futures/records/positionOrders';
import { TradeCard } from '@/futures/screens/components/TradeCard';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { priceFormat } from '@/market/pair/priceFormat';
import { minute } from '@/network/clock/spans';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { fixedWidthFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { ReceivedSides } from '@/order/terms';

/** Texts by the `source` of an order. Orders with the source "TRIGGER" have a text by their `trigger_type` instead. */
const sources: Partial<Record<string, PlainMessageId>> = {
  MANUAL: 'position_order_type_manual',
  SYSTEM: 'position_order_type_system',
  API: 'position_order_type_api',
};
const triggers: Partial<Record<string, PlainMessageId>> = {
  tp: 'word_take_profit',
  sl: 'futures_stop_loss',
  trailing: 'track_title',
  cond_order: 'sf_trigger_order',
};

/** Text for the source of an order, such as a manual order or a take-profit; undefined if unknown. */
export const getOrderTypeConfig = ({
  source = '',
  trigger_type,
}: Pick<PositionOrder, 'source' | 'trigger_type'>): PlainMessageId | undefined => {
  if (source === 'TRIGGER' && trigger_type) return triggers[trigger_type] ?? 'system_order';
  return sources[source];
};

const sides = {
  BUY: { LONG: 'open_long', SHORT: 'close_short', BOTH: 'orders_side_buy' },
  SELL: { LONG: 'close_long', SHORT: 'open_short', BOTH: 'orders_side_sell' },
} as const;

/** In hedge mode, the label says whether the order opens or closes a position. */
const useSideTag = ({ side, position_side }: ReceivedSides, mode?: string) => {
  const st = useStr();
  const labelSide = CalculateUtils.isOpenCloseMode(mode) ? position_side : 'BOTH';
  if (side === 'unknown' || labelSide === 'unknown') return undefined;
  return { text: st(sides[side][labelSide]), isRise: side === 'BUY' };
};

/** Formats values of a pair; "--" if unknown. */
const useFigures = (symbol: string) => {
  const st = useStr();
  const num = useNum();
  const pair = useSymbolWithDefault(symbol);
  const { baseDisplay, amount: precision } = pair;
  const { year_second } = useDateFormatter();
  return {
    st,
    price: (value?: Numeric) => (Number(value) > 0 ? num(value, priceFormat(pair)) : '--'),
    quantity: (value: Numeric) => `${num(value, { rounding: 'floor' })} ${baseDisplay}`,
    /** A liquidation never looks smaller than it was. */
    liquidatedQuantity: (value: Numeric) => `${num(value, { precision, rounding: 'up' })} ${baseDisplay}`,
    fee: (value: Numeric, coin: string) =>
      `${num(value, { ...fixedWidthFormat(value, getFuturesCoinPrecision(coin)), rounding: 'up' })} ${getDisplayCurrency(coin)}`,
    time: (value = 0) => (value ? year_second(value) : '--'),
  };
};

const OrderItem = ({ data }: { data: PositionOrder }) => {
  const { st, price, quantity, fee, time } = useFigures(data.symbol);
  const origin = getOrderTypeConfig(data);
  return (
    <TradeCard
      symbol={data.symbol}
      tag={useSideTag(data, data.position_mode)}
      note={origin && st(origin)}
      figures={[
        {
          title: st('word_price'),
          value: CalculateUtils.isFuturesMarket(data.type) ? st('orders_market') : price(data.price),
        },
        { title: st('orders_amount'), value: quantity(data.qty) },
        { title: st('word_filled'), value: quantity(data.filled) },
        { title: st('position_avg_price'), value: price(data.average) },
        { title: st('word_fee'), value: data.fee ? fee(data.fee.cost, data.fee.currency) : '--' },
        { title: st('word_time'), value: time(data.last_trade_timestamp) },
      ]}
    />
  );
};

/** Details of the position's liquidation. Nothing if it was closed otherwise. */
const LiqCardItem = ({ data, mode }: { data: EndedPosition; mode?: string }) => {
  const { st, price, liquidatedQuantity, fee, time } = useFigures(data.symbol);
  const { originData, quote } = useSymbolWithDefault(data.symbol);
  const liquidation = liquidationOf(data, originData.liquidation_fee_rate);
  const { position_side } = data;
  // The liquidation of a long position is a sale.
  const side = ({ LONG: 'SELL', SHORT: 'BUY', unknown: 'unknown' } as const)[position_side];
  const tag = useSideTag({ side, position_side }, mode);
  if (!liquidation) return null;
  return (
    <TradeCard
      symbol={data.symbol}
      tag={tag}
      note={st('position_flag_takeover')}
      figures={[
        { title: st('liquidation_avg_price'), value: price(liquidation.price) },
        { title: st('liquidation_qty'), value: liquidatedQuantity(liquidation.quantity) },
        {
          title: st('position_liquidation_fee'),
          value: liquidation.fee ? fee(liquidation.fee, quote) : '--',
        },
        { title: st('word_time'), value: time(data.updated_time) },
      ]}
    />
  );
};

const PaddedView = ({ children }: { children: ReactNode }) => (
  <View style={{ paddingHorizontal: 16 }}>{children}</View>
);

/** Time of the latest trade; undefined if there is none. */
export const lastTradeOf = (
  orders: readonly Pick<PositionOrder, 'last_trade_timestamp'>[] = [],
): number | undefined => {
  const times = orders.map(({ last_trade_timestamp }) => last_trade_timestamp).filter((time) => time > 0);
  return times.length ? Math.max(...times) : undefined;
};

/** Maximum difference in milliseconds between the times of a position's end and the order that closed it. */
const clockSlack = minute;

/** `order`: the ended position, if the previous page has it. Otherwise, it is searched for in the history. */
const Orders = ({ position_id, order }: RouteParams['HistoryPositionOrders']) => {
  const { data, err, refreshing, onRefresh } = usePositionOrderList(position_id);
  const lastTradeTime = lastTradeOf(data);
  const foundPosition = useEndedPosition(
    position_id,
    { symbol: data?.[0]?.symbol, startTime: lastTradeTime && lastTradeTime - clockSlack },
    !order && Boolean(data?.length),
  );
  const endedPosition = order ?? foundPosition;
  // The mode at the time of the orders. The user may have changed it since.
  const currentMode = usePositionMode();
  const mode = data?.find(({ position_mode }) => position_mode)?.position_mode ?? currentMode;
  return (
    <PagedList
      list={{ listData: data, error: err, refreshing, refresh: onRefresh }}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <PaddedView>
          <OrderItem data={item} />
        </PaddedView>
      )}
      header={
        endedPosition && (
          <PaddedView>
            <LiqCardItem data={endedPosition} mode={mode} />
          </PaddedView>
        )
      }
    />
  );
};

/** All orders that opened, changed or closed a position. If it was liquidated, a card above them shows the details. */
export default function HistoryPositionOrders() {
  const st = useStr();
  const { position_id, order } = useParams('HistoryPositionOrders') ?? {};
  return (
    <SignedInPage title={st('history_position_orders')}>
      {position_id ? (
        <Orders position_id={position_id} order={order} />
      ) : (
        <EmptyComponent
          drawing="clock"
          text={st('history_position_choose')}
          buttonText={st('futures_records_title')}
          onPress={() => navigate('FundAllTransactions')}
          style={{ paddingTop: 64, paddingHorizontal: 24 }}
        />
      )}
    </SignedInPage>
  );
}
