/*
 * Shows the open orders of one kind at a time, chosen with pills and remembered in a preference.
 * Each kind supplies its rows, card, cancel function and retry to the shared `Rows`, which filters
 * by pair and offers to cancel what is listed. The numbers on the pills come from the same hooks
 * as the lists but ignore the pair filter, so a pill can say 5 above a list of 2.
 */
import type { ReactNode } from 'react';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ListEnd } from '@/component/list/ListEnd';
import { StableRows } from '@/component/list/StableRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { labelWithCount } from '@/component/tabs/labelWithCount';
import { allOrdersLockKey, cancelAll } from '@/futures/orders/cancelAll';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { refreshCustomOrders, useCustomOrders } from '@/futures/orders/customOrders';
import { refreshTriggers, useOpenTriggers } from '@/futures/orders/liveTriggers';
import { cancelTrendsOrder, useOpenTrendOrders } from '@/futures/orders/trendOrders';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import { ListBar } from '@/futures/screens/components/ListBar';
import { ListPlaceholder } from '@/futures/screens/components/ListPlaceholder';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { DELEGATE_LIST_SOURCE_TYPES, type DelegateListType } from '@/order/choices/futuresLists';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { OrderCard } from './OrderCard';
import { TrendCard } from './TrendCard';
import { TriggerCard } from './TriggerCard';

interface ListProps {
  /** The pair of the current page. */
  symbol: string;
  /** Pauses updates while false. */
  isActive: boolean;
}

interface RowsProps<Row> extends Pick<ListProps, 'symbol'> {
  /**
   * Undefined stands for rows that aren't there yet and shows the placeholder with its retry. An
   * empty array shows the text for no data instead.
   */
  rows?: readonly Row[];
  renderRow: (row: Row) => ReactNode;
  cancel: (row: Row, onOutcome: () => void) => Promise<ChangeOutcome>;
  /** Asks the user to confirm that all listed orders are cancelled. */
  cancelText?: PlainMessageId;
  onRetry: () => void;
}

const noop = () => {};

/**
 * Needs nothing of a row but its `symbol`, which the filter compares. Everything else that differs
 * between the kinds comes in through the props.
 */
const Rows = <Row extends { symbol: string }>({
  symbol,
  rows,
  renderRow,
  cancel,
  cancelText = 'cancel_order_by_part_desc',
  onRetry,
}: RowsProps<Row>) => {
  const st = useStr();
  // One preference serves all kinds, so a filter that is set in one list also holds in the others.
  const isPairOnly = useAppPreferences('orderPairType') === 'current';
  // Has to stay below the hooks, which React requires to run in the same order on every render.
  if (!rows) return <ListPlaceholder onRetry={onRetry} />;
  const displayedRows = isPairOnly ? rows.filter((row) => row.symbol === symbol) : rows;
  // Not reported one by one: `cancelAll` shows how many were cancelled.
  const cancelActions = displayedRows.map((row) => () => cancel(row, noop));
  // The filter stays visible while it hides orders of other pairs.
  return (
    <>
      {(rows.length > 1 || isPairOnly) && (
        <ListBar
          preference="orderPairType"
          action={
            displayedRows.length > 1
              ? {
                  text: st('orders_cancel_all'),
                  lockKey: allOrdersLockKey,
                  // The actions are built from the filtered rows, so this cancels only what the
                  // user sees. With three orders, two of them for the current pair, the filter
                  // leaves two actions and the third order stays open.
                  onPress: () => void cancelAll(cancelActions, st(cancelText)),
                }
              : undefined
          }
        />
      )}
      <StableRows>
        {displayedRows.length ? (
          displayedRows.map(renderRow)
        ) : (
          <EmptyComponent drawing="candles" text={st('future_no_data')} style={{ paddingVertical: 32 }} />
        )}
      </StableRows>
      {displayedRows.length > 0 && <ListEnd />}
    </>
  );
};

const LimitOrders = ({ symbol, isActive }: ListProps) => (
  <Rows
    symbol={symbol}
    rows={useCustomOrders(isActive)}
    renderRow={(order) => <OrderCard key={order.id} order={order} />}
    cancel={cancelOrder}
    onRetry={refreshCustomOrders}
  />
);

/**
 * An undefined `cancelText` makes `Rows` fall back to its default text, so only the kinds other
 * than `NORMAL` name their own.
 */
const Triggers = ({ kind, symbol, isActive }: ListProps & { kind: TriggerModeUI }) => (
  <Rows
    symbol={symbol}
    rows={useOpenTriggers(kind, isActive)}
    renderRow={(order) => <TriggerCard key={order.trigger_id} order={order} />}
    cancel={cancelTriggerOrder}
    cancelText={kind === 'NORMAL' ? undefined : 'cancel_all_exits_text'}
    onRetry={refreshTriggers}
  />
);

/** Orders that are triggered at a line which the user has drawn in the website's chart. */
const Trends = ({ symbol, isActive }: ListProps) => {
  const { data, refetch } = useOpenTrendOrders(isActive);
  return (
    <Rows
      symbol={symbol}
      rows={data}
      renderRow={(order) => <TrendCard key={order.hm_order_id} order={order} />}
      cancel={({ hm_order_id }, onOutcome) => cancelTrendsOrder(hm_order_id, onOutcome)}
      onRetry={() => void refetch()}
    />
  );
};

/**
 * The wrappers are created once, outside of any render. Created within `OpenOrders`, they would be
 * new component types each time, and React would remount the list and lose its state. The `Record`
 * type demands an entry for each kind.
 */
const lists: Record<DelegateListType, (props: ListProps) => ReactNode> = {
  orders: LimitOrders,
  triggers: (props) => <Triggers kind="NORMAL" {...props} />,
  tp_sl: (props) => <Triggers kind="TP_SL" {...props} />,
  track: (props) => <Triggers kind="TRACK_BACK" {...props} />,
  trends: Trends,
};

type Counts = Partial<Record<DelegateListType, number>>;

/** Number of open orders by kind; undefined while loading. */
export const useOrderCounts = (isActive: boolean): Counts => ({
  orders: useCustomOrders(isActive)?.length,
  triggers: useOpenTriggers('NORMAL', isActive)?.length,
  tp_sl: useOpenTriggers('TP_SL', isActive)?.length,
  track: useOpenTriggers('TRACK_BACK', isActive)?.length,
  trends: useOpenTrendOrders(isActive).data?.length,
});

/** Open orders of the selected kind. */
export const OpenOrders = ({ symbol, isActive }: ListProps) => {
  const tab = useAppPreferences('futuresListTab');
  // The stored tab may be one that isn't a kind of order here. The list then falls back to
  // `orders` without changing the preference.
  const kind = DELEGATE_LIST_SOURCE_TYPES.find((key) => key === tab) ?? 'orders';
  const st = useStr();
  // Calls the hooks of all kinds, whichever is chosen, because each pill needs its number.
  const counts = useOrderCounts(isActive);
  // The capital letter matters: JSX would take a lowercase name for an HTML element.
  const List = lists[kind];
  return (
    <>
      <ChoicePills
        choices={DELEGATE_LIST_SOURCE_TYPES.map((key) => ({
          key,
          title: labelWithCount(st(`orders_kind_${key}`), counts[key]),
        }))}
        chosen={kind}
        onChoose={(selectedKind) => SetAppPreferences('futuresListTab', selectedKind)}
        style={{ marginHorizontal: -16 }}
      />
      <List symbol={symbol} isActive={isActive} />
    </>
  );
};
