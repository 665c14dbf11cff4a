/*
 * Shows closed positions and ended orders, one kind at a time, narrowed by pair, date and state.
 * `History` holds these choices and passes the same props to whichever list is selected, and each
 * list loads its own pages. Positions hand pair and date to their query, whereas the order lists
 * cut and filter the pages after loading. While the view is active, updates of the account make
 * the stored lists reload.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { View } from 'react-native';
import { debounceTime, filter, merge } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { useStr } from '@/base/texts/translate';
import { chooseDate, type DateChoice, dateRangeName } from '@/component/choice/dateChoice';
import { PagedRows } from '@/component/list/PagedRows';
import { filterPages, pagesSince } from '@/component/list/usePagedList';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { customOrderUpdates$, useCustomOrderHistory } from '@/futures/orders/customOrders';
import { isTrendOrderTriggered, useTrendOrderHistory } from '@/futures/orders/trendOrders';
import { isOpenState } from '@/futures/orders/triggerOrder';
import { useTriggerHistory } from '@/futures/orders/triggerRequests';
import { usePositionHistory } from '@/futures/records/endedPositions';
import { OrderCard } from '@/futures/screens/orders/OrderCard';
import { TrendCard } from '@/futures/screens/orders/TrendCard';
import { TriggerCard } from '@/futures/screens/orders/TriggerCard';
import { second } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { DELEGATE_LIST_SOURCE_TYPES } from '@/order/choices/futuresLists';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { FilterBarView } from '@/order/views/filter/FilterBarView';
import { type FilterOrderState, FilterState, isInState } from '@/order/views/filter/FilterState';
import { pairOfFilter } from '@/order/views/filter/filterSymbols';
import { useSelectSymbol } from '@/order/views/filter/useSelectSymbol';
import { EndedPositionRow } from './EndedPositionRow';

interface ListProps {
  /** Limits the list to one pair. */
  symbol?: string;
  /** CLOSED shows only orders that were filled or triggered, CANCELED only the others. Ignored by the list of positions. */
  state: FilterOrderState;
  /** Time in milliseconds. Older records are left out. */
  startTime?: number;
  /** Loads the list only while it is visible. */
  isActive: boolean;
}

const Positions = ({ symbol, startTime, isActive }: ListProps) => {
  const pages = usePositionHistory({ symbol, startTime }, isActive);
  // Each row gets the whole list, because it finds its batch for loading costs by its index in it:
  // the position at index 27 belongs to the batch from 20 to 39. A shortened or copied list with
  // other objects would break this lookup.
  return (
    <PagedRows showsListEnd isLong pages={pages} emptyState={useStr()('future_no_data')}>
      {(data) => (
        <EndedPositionRow
          key={data.position_id}
          data={data}
          allPositions={pages.listData ?? []}
          isActive={isActive}
        />
      )}
    </PagedRows>
  );
};

/**
 * Used for orders and trigger orders. Trend orders have `create_time` instead.
 */
const timeOfOrder = ({ timestamp }: { timestamp: number }) => timestamp;

/**
 * Any filled amount counts as filled: an order that was canceled after filling 0.01 appears under
 * CLOSED, and one with "0" under CANCELED. The date is applied before the state.
 */
const Orders = ({ symbol, state, startTime, isActive }: ListProps) => (
  <PagedRows
    showsListEnd
    isLong
    pages={filterPages(
      pagesSince(useCustomOrderHistory(symbol, isActive), timeOfOrder, startTime),
      ({ filled }) => isInState(Number(filled) > 0, state),
    )}
    emptyState={useStr()('future_no_data')}
  >
    {(order) => <OrderCard key={order.id} order={order} isEnded />}
  </PagedRows>
);

/**
 * Serves three of the kinds below, which differ only in the `kind` passed to the query. Every
 * final state other than TRIGGERED counts as canceled in the filter.
 */
const Triggers = ({ kind, symbol, state, startTime, isActive }: ListProps & { kind: TriggerModeUI }) => (
  <PagedRows
    showsListEnd
    isLong
    pages={filterPages(
      pagesSince(useTriggerHistory(kind, symbol, isActive), timeOfOrder, startTime),
      (order) => isInState(order.origin_order_state === 'TRIGGERED', state),
    )}
    emptyState={useStr()('future_no_data')}
  >
    {(order) => <TriggerCard key={order.trigger_id} order={order} isEnded />}
  </PagedRows>
);

/** Orders that trigger at a line drawn in the website's chart. Their requests have no filter for pairs. */
const Trends = ({ symbol, state, startTime, isActive }: ListProps) => (
  <PagedRows
    showsListEnd
    isLong
    pages={filterPages(
      pagesSince(useTrendOrderHistory(isActive), ({ create_time }) => create_time, startTime),
      (order) =>
        (symbol === undefined || order.symbol === symbol) && isInState(isTrendOrderTriggered(order), state),
    )}
    emptyState={useStr()('future_no_data')}
  >
    {(order) => <TrendCard key={order.hm_order_id} order={order} isEnded />}
  </PagedRows>
);

/**
 * The kinds of orders come from a shared constant, and `Kind` is derived from them. If one is
 * added there, the types require an entry in `lists` below.
 */
const kinds = ['positions', ...DELEGATE_LIST_SOURCE_TYPES] as const;
type Kind = (typeof kinds)[number];

const lists: Record<Kind, (props: ListProps) => ReactNode> = {
  positions: Positions,
  orders: Orders,
  // These wrappers are created once, outside of `History`. If they were created while rendering,
  // React would see a new component each time and mount the list again, losing its state.
  triggers: (props) => <Triggers kind="NORMAL" {...props} />,
  tp_sl: (props) => <Triggers kind="TP_SL" {...props} />,
  track: (props) => <Triggers kind="TRACK_BACK" {...props} />,
  trends: Trends,
};

/**
 * Must match the first part of the keys under which the lists are stored. If a key is renamed in
 * only one place, its list no longer reloads here.
 */
const listKeys = ['futuresPositionHistory', 'futuresOrderHistory', 'futuresTriggerHistory'];

/** Reloads the lists when an order or a trigger order ends, which often also closes a position. */
const useRefreshAfterOrders = (isActive: boolean) => {
  useEffect(() => {
    // A hidden view doesn't listen at all. The effect runs again when `isActive` changes.
    if (!isActive) return undefined;
    const triggers = accountWebSocket.getDataObservable(DataType.velkor_trigger);
    // Both sources are merged before the delay, so they share one timer. Ends after 0, 0.4 and 0.9
    // seconds cause a single reload at 1.9 seconds, and each further one within a second postpones
    // it again.
    const subscription = merge(
      customOrderUpdates$.pipe(filter(({ isOpen }) => !isOpen)),
      triggers.pipe(filter(({ status }) => !isOpenState(status))),
    )
      .pipe(
        // A large order ends in several slices, and the server lists a position shortly after its last order.
        debounceTime(second),
      )
      .subscribe(() => {
        // The reloads run side by side, and nothing waits for their results.
        for (const key of listKeys) void queries.refresh([key]);
      });
    // Also discards a reload that is still waiting for its delay.
    return () => subscription.unsubscribe();
  }, [isActive]);
};

/** Closed positions and ended orders of each kind. */
export const History = ({ symbol: currentPair, isActive }: { symbol: string; isActive: boolean }) => {
  const st = useStr();
  const [kind, setKind] = useState<Kind>('positions');
  // Kept when another kind is chosen: CANCELED selected for orders also applies to trigger orders
  // afterwards. Positions ignore it and hide the filter, but the choice is still there on return.
  const [state, setState] = useState<FilterOrderState>('ALL');
  // Empty means no limit: `startTime` is then undefined.
  const [date, setDate] = useState<DateChoice>({});
  const { filterSymbolItem, symbol } = useSelectSymbol({ filterType: 'future', currentSymbol: currentPair });
  // The capital letter matters, as JSX treats lowercase names as built-in elements.
  const List = lists[kind];
  useRefreshAfterOrders(isActive);
  // Builds the id of the text from the key, such as `orders_kind_tp_sl`. A new kind therefore
  // needs a text with a matching id.
  const titleOf = (key: Kind) => {
    if (key === 'positions') return st('history_positions');
    // Market orders are never open, so this is their only list.
    return key === 'orders'
      ? `${st('orders_kind_orders')} / ${st('orders_market')}`
      : st(`orders_kind_${key}`);
  };
  return (
    <>
      <ChoicePills
        choices={kinds.map((key) => ({ key, title: titleOf(key) }))}
        chosen={kind}
        onChoose={setKind}
        style={{ marginHorizontal: -16 }}
      />
      <View style={{ marginHorizontal: -16, paddingTop: 8 }}>
        <FilterBarView
          filterItems={[
            filterSymbolItem,
            { key: 'date', title: dateRangeName(st, date.days), onSelect: () => chooseDate(date, setDate) },
          ]}
          extraView={
            kind !== 'positions' && (
              <FilterState
                state={state}
                // Trigger orders are filtered by "Triggered" instead of "Filled": the limit order that they place may never fill.
                closed={kind === 'orders' ? undefined : 'sl_pro_order_trigger'}
                onChange={setState}
              />
            )
          }
        />
      </View>
      <List
        key={kind}
        symbol={pairOfFilter(symbol)}
        state={state}
        startTime={date.startTime}
        isActive={isActive}
      />
    </>
  );
};
