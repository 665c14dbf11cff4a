import { Fragment, type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { chooseDate, type DateChoice, dateRangeName } from '@/component/choice/dateChoice';
import { mergePagedLists } from '@/component/list/mergePagedLists';
import { PagedRows } from '@/component/list/PagedRows';
import { filterPages, type PagedListState, pagesSince } from '@/component/list/usePagedList';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { toTimestamp } from '@/network/answer/fields';
import { FilterBarView } from '@/order/views/filter/FilterBarView';
import { type FilterOrderState, FilterState, isInState } from '@/order/views/filter/FilterState';
import { pairOfFilter } from '@/order/views/filter/filterSymbols';
import { useSelectSymbol } from '@/order/views/filter/useSelectSymbol';
import {
  isFilledSpotLite,
  readSpotLiteOrder,
  type SpotLiteOrder,
  useSpotLiteHistoryOrders,
} from '@/spot/oneClick/spotLiteOrders';
import { isPurchase } from '@/spot/orders/isPurchase';
import { useEndedSpotOrders } from '@/spot/orders/liveSpotOrders';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { hasStopTraded, stopTimeOf, useStopLimitProOrders } from '@/spot/orders/stopLimitPro';
import { SpotOrderRow } from './SpotOrderRow';
import { StopLimitOrder } from './StopLimitOrders';
import { useSpotChangeInfo } from './useSpotChangeInfo';
import { useSpotOrderTexts } from './useSpotOrderTexts';

interface EndedOrderData {
  symbol: string;
  isBuy?: boolean;
  /** Quantity in the base coin. 0 for orders by value. */
  amount: number;
  /** Ordered value in the quote coin. Only known for one-click purchases. */
  budget?: number;
  filled: number;
  /** Whether the order was filled completely. Undefined if unknown, as for market orders by value: records don't contain it. */
  isFullyFilled?: boolean;
  average?: number;
  price?: number;
  time: number;
}

/** An ended order: how much was filled, and how the price has changed since. */
const EndedOrder = ({
  symbol: key,
  isBuy,
  amount,
  budget,
  filled,
  isFullyFilled,
  average,
  price,
  time,
}: EndedOrderData) => {
  const st = useStr();
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(key);
  const { amountText, valueText, sizeText } = useSpotOrderTexts(symbol);
  const { base, quote } = symbol;
  const change = useSpotChangeInfo({ base, quote, average, filled }, usePageActive());
  const partlyFilledText = () =>
    `${st('order_state_canceled')} · ${st('spot_order_filled_part', { filled: amountText(filled) })}`;
  const note = () => {
    // The value lets users compare with what they have ordered.
    if (isFullyFilled === undefined)
      return filled && average ? st('spot_order_filled_part', { filled: valueText(filled * average) }) : '--';
    if (isFullyFilled) return st('spot_order_filled');
    return filled > 0 ? partlyFilledText() : st('order_state_canceled');
  };
  const fact = () => {
    const size = amount || filled;
    // The average price belongs to what was filled, and the limit to the whole order.
    if (price && !(isFullyFilled && average)) return sizeText(size, price);
    if (average && isFullyFilled !== false) return sizeText(filled, average);
    // A market order that was cancelled before it was filled completely.
    return st('spot_order_at_best', {
      amount: budget === undefined ? amountText(amount || Number.NaN) : valueText(budget),
    });
  };
  return (
    <SpotOrderRow
      symbol={key}
      isBuy={isBuy}
      fact={fact()}
      note={note()}
      aside={
        change && (
          <Text style={[style.change, style[change.color]]}>
            {st('spot_order_since', { percent: change.changeRate })}
          </Text>
        )
      }
      time={time}
    />
  );
};

const toEndedOrder = (order: SpotOrder): EndedOrderData => {
  const { side, amount = Number.NaN, price, filled_amount: filled, avgDealPrice } = order.exchangeCustomOrder;
  return {
    symbol: order.symbol,
    isBuy: isPurchase(side),
    amount,
    filled,
    isFullyFilled:
      Number.isNaN(amount - filled) || (amount === 0 && filled > 0)
        ? undefined
        : filled > 0 && filled >= amount,
    average: avgDealPrice,
    price,
    time: order.lastTradeTime ?? order.timestamp,
  };
};

const toEndedOneClickOrder = (order: SpotLiteOrder): EndedOrderData => {
  const { wanted, ...details } = readSpotLiteOrder(order);
  return {
    ...details,
    ...(details.isBuy ? { amount: 0, budget: wanted } : { amount: wanted }),
    // An unknown status is read as "open".
    isFullyFilled: order.status === 'open' ? undefined : isFilledSpotLite(order),
    time: toTimestamp(order.close_time) || order.create_time,
  };
};

const coinsOf = (pair = '') => {
  const [base, quote] = pair.split('/');
  return { base: base || undefined, quote };
};

interface Row {
  id: string;
  symbol: string;
  time: number;
  /** Whether anything was filled. Used by the filter. */
  hasTraded: boolean;
  view: ReactNode;
}

const rowOf = (id: string, ended: EndedOrderData): Row => ({
  id,
  symbol: ended.symbol,
  time: ended.time,
  hasTraded: ended.filled > 0,
  view: <EndedOrder {...ended} />,
});

const rowOfStop = (order: ExchangeOrder): Row => ({
  id: order.id,
  symbol: order.symbol,
  time: stopTimeOf(order),
  hasTraded: hasStopTraded(order),
  view: <StopLimitOrder order={order} />,
});

const asRows = <Order,>(list: PagedListState<Order>, toRow: (order: Order) => Row): PagedListState<Row> => ({
  ...list,
  listData: list.listData?.map(toRow),
});

const kinds = ['all', 'limitMarket', 'oneClick', 'stop'] as const;
type Kind = (typeof kinds)[number];

/** Ended orders of a kind, for one pair or all pairs. */
const useEndedOrders = (kind: Kind, pair?: string): PagedListState<Row> => {
  const isIncluded = (listKind: Kind) => kind === 'all' || kind === listKind;
  const lists = {
    limitMarket: asRows(useEndedSpotOrders(coinsOf(pair), isIncluded('limitMarket')), (order) =>
      rowOf(order.id, toEndedOrder(order)),
    ),
    oneClick: asRows(useSpotLiteHistoryOrders(coinsOf(pair), isIncluded('oneClick')), (order) =>
      rowOf(order.hm_order_id, toEndedOneClickOrder(order)),
    ),
    stop: asRows(useStopLimitProOrders('finished', isIncluded('stop')), rowOfStop),
  };
  if (kind !== 'all') return lists[kind];
  return mergePagedLists(Object.values(lists), ({ time }) => time);
};

/** Filled and cancelled orders, with filters. */
export const SpotOrderHistory = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [kind, setKind] = useState<Kind>('all');
  const [state, setState] = useState<FilterOrderState>('ALL');
  const [date, setDate] = useState<DateChoice>({});
  const { filterSymbolItem, symbol: selectedPair } = useSelectSymbol({
    filterType: 'spot',
    currentSymbol: symbol.symbol,
  });
  const pair = pairOfFilter(selectedPair);
  const pages = filterPages(
    pagesSince(useEndedOrders(kind, pair), ({ time }) => time, date.startTime),
    // The service of stop-limit orders can't filter by pair.
    (row) => (!pair || row.symbol === pair) && isInState(row.hasTraded, state),
  );
  return (
    <>
      <View style={{ marginHorizontal: -16, marginTop: 8 }}>
        <FilterBarView
          filterItems={[
            filterSymbolItem,
            {
              key: 'kind',
              title: st(`spot_orders_kind_${kind}`),
              onSelect: () =>
                showChoice({
                  title: st('spot_orders_history_kind'),
                  items: kinds.map((id) => ({ id, title: st(`spot_orders_kind_${id}`) })),
                  chosen: kind,
                  onChoose: setKind,
                }),
            },
            { key: 'date', title: dateRangeName(st, date.days), onSelect: () => chooseDate(date, setDate) },
          ]}
          extraView={<FilterState state={state} onChange={setState} />}
        />
      </View>
      <PagedRows showsListEnd isLong key={kind} pages={pages} emptyState={st('future_no_data')}>
        {({ id, view }) => <Fragment key={id}>{view}</Fragment>}
      </PagedRows>
    </>
  );
};

const styles = createStyles((t) => ({
  change: { ...font.label, fontVariant: ['tabular-nums'] },
  normal: { color: t.secondary },
  increase: { color: t.increase },
  decrease: { color: t.decrease },
}));
