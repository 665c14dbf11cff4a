/*
 * Lists ended spot orders from three sources, with filters for pair, kind, date and whether
 * anything was filled. Each source's orders are first turned into a common row that already holds
 * its view. The rows of the chosen kind, or of all kinds merged by time, are then cut off at the
 * start date, filtered by pair and state, and displayed in pages. The filter bar only sets state,
 * from which each render derives the list again.
 */
import { Fragment, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { chooseDate, type DateChoice, dateRangeName } from '@/component/choice/dateChoice';
import { mergePagedLists } from '@/component/list/mergePagedLists';
import { PagedRows } from '@/component/list/PagedRows';
import { filterPages, type PagedListState, pagesSince } from '@/component/list/usePagedList';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { FilterBarView } from '@/order/views/filter/FilterBarView';
import { type FilterOrderState, FilterState, isInState } from '@/order/views/filter/FilterState';
import { pairOfFilter } from '@/order/views/filter/filterSymbols';
import { useSelectSymbol } from '@/order/views/filter/useSelectSymbol';
import { useSpotLiteHistoryOrders } from '@/spot/oneClick/spotLiteOrders';
import { useEndedSpotOrders } from '@/spot/orders/liveSpotOrders';
import { hasStopTraded, stopTimeOf, useStopLimitProOrders } from '@/spot/orders/stopLimitPro';
import { type EndedOrderData, EndedOrder, toEndedOrder, toEndedOneClickOrder } from './EndedOrder';
import { StopLimitOrder } from './StopLimitOrders';

/**
 * "BTC/USDT" gives the base BTC and the quote USDT. An empty base becomes `undefined`, and the
 * quote is `undefined` if there is no slash.
 */
const coinsOf = (pair = '') => {
  const [base, quote] = pair.split('/');
  return { base: base || undefined, quote };
};

/**
 * What merging and filtering need to know of an order, whatever its source.
 */
interface Row {
  id: string;
  symbol: string;
  time: number;
  /** Whether anything was filled. Used by the filter. */
  hasTraded: boolean;
  /**
   * Created along with the row, so the list can display it without knowing the kind of order.
   */
  view: ReactNode;
}

/**
 * A cancelled order that was filled in part also counts as traded: with 0.2 filled of 0.5,
 * `hasTraded` is true.
 */
const rowOf = (id: string, ended: EndedOrderData): Row => ({
  id,
  symbol: ended.symbol,
  time: ended.time,
  hasTraded: ended.filled > 0,
  view: <EndedOrder {...ended} />,
});

/**
 * Stop-limit orders have their own rules for the time and for whether they traded, so they don't
 * pass through `EndedOrderData`.
 */
const rowOfStop = (order: ExchangeOrder): Row => ({
  id: order.id,
  symbol: order.symbol,
  time: stopTimeOf(order),
  hasTraded: hasStopTraded(order),
  view: <StopLimitOrder order={order} />,
});

/**
 * Converts only the rows and keeps the rest of the paging state. `listData` stays `undefined` if
 * it is missing, which is different from an empty list.
 */
const asRows = <Order,>(list: PagedListState<Order>, toRow: (order: Order) => Row): PagedListState<Row> => ({
  ...list,
  listData: list.listData?.map(toRow),
});

/**
 * The order here is that of the choice sheet. Each id is also the end of a text key, such as
 * `spot_orders_kind_stop`, so a new kind needs a text as well as an entry in `lists`.
 */
const kinds = ['all', 'limitMarket', 'oneClick', 'stop'] as const;
type Kind = (typeof kinds)[number];

/**
 * Ended orders of a kind, for one pair or all pairs. Each kind has its own service. As hooks can't be called conditionally, the
 * lists of other kinds are disabled instead.
 */
const useEndedOrders = (kind: Kind, pair?: string): PagedListState<Row> => {
  // For the kind "stop", this is true for "stop" alone; for "all", it is true for each list.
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
  // "all" has no entry in `lists`, so it must be handled separately. The other kinds have one
  // under their own name.
  if (kind !== 'all') return lists[kind];
  return mergePagedLists(Object.values(lists), ({ time }) => time);
};

/** Filled and cancelled orders, with filters. */
export const SpotOrderHistory = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [kind, setKind] = useState<Kind>('all');
  const [state, setState] = useState<FilterOrderState>('ALL');
  // Without a `startTime`, as at first, no start date is passed on to `pagesSince`.
  const [date, setDate] = useState<DateChoice>({});
  const { filterSymbolItem, symbol: selectedPair } = useSelectSymbol({
    filterType: 'spot',
    currentSymbol: symbol.symbol,
  });
  // Is checked for being unset below, in which case rows of all pairs pass.
  const pair = pairOfFilter(selectedPair);
  // The date limit comes first, then pair and state are checked on the rows that remain. Changing
  // the state filter therefore doesn't change the arguments of the order hooks, while kind and
  // pair do.
  const pages = filterPages(
    pagesSince(useEndedOrders(kind, pair), ({ time }) => time, date.startTime),
    // The service of stop-limit orders can't filter by pair.
    (row) => (!pair || row.symbol === pair) && isInState(row.hasTraded, state),
  );
  // The `key` of `PagedRows` remounts the list when the kind changes, so its component state
  // starts afresh. Other filters keep the same instance.
  return (
    <>
      <View style={{ marginHorizontal: -16, marginTop: 8 }}>
        <FilterBarView
          filterItems={[
            filterSymbolItem,
            {
              key: 'kind',
              title: st(`spot_orders_kind_${kind}`),
              // `chosen` marks the current kind, and `setKind` receives the id of the new one.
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
