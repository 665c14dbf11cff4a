/*
 * Shows ended positions, orders, triggers and trend orders, one kind at a time. The selected tab
 * picks a component from `lists`, which loads its records with its own hook and hands them to
 * `Rows`. `Rows` decides between failure, loading, an empty text and the records, so the kinds
 * behave alike. The filter for the pair is kept in `History` and therefore survives a change of
 * tab.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { NewTabBarItem } from '@/component/tabs/tabView';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { LoadingView } from '@/component/view/LoadingView';
import { useCustomOrderHistory } from '../../exit/customOrders';
import { useTrendOrderHistory } from '../../exit/trendOrders';
import { useTriggerHistory } from '../../exit/triggerRequests';
import { usePositionHistory } from '../../records/positionRecords';
import type { TriggerModeUI } from '../../terms/triggers';
import { DELEGATE_LIST_SOURCE_TYPES } from '../openOrders/listKinds';
import { OrderCard, TrendCard, TriggerCard } from '../openOrders/OrderCards';
import { HistoryPositionCard } from './HistoryPositionCard';

interface Asked {
  /** Of one pair only. */
  symbol?: string;
  /**
   * Handed on to the hook of the list that is shown.
   */
  isActive: boolean;
}

/**
 * The common form to which each list is brought, whatever its hook calls these values.
 */
interface RowsProps<Row> {
  /**
   * Undefined until something has loaded, while an empty list means that nothing was found.
   */
  rows?: readonly Row[];
  draw: (row: Row) => ReactNode;
  error: unknown;
  hasMore: boolean;
  isLoading: boolean;
  onMore: () => void;
  onRetry: () => void;
}

/**
 * The order of the checks matters. Rows that have loaded stay visible even if a later page fails,
 * so an error replaces the list just when there is nothing to show.
 */
const Rows = <Row,>({ rows, draw, error, hasMore, isLoading, onMore, onRetry }: RowsProps<Row>) => {
  const st = useStr();
  const style = useStyle(styles);
  if (!rows?.length) {
    if (error)
      return (
        <EmptyComponent
          text={st('panel_failed')}
          buttonText={st('common_try_again')}
          onPress={onRetry}
          style={style.place}
        />
      );
    // An empty list that is still loading counts as unknown, so that "none" doesn't flash up
    // before the records arrive.
    if (!rows || isLoading) return <LoadingView size={24} style={style.place} />;
    return <EmptyComponent text={st('history_none')} style={style.place} />;
  }
  return (
    <>
      {rows.map(draw)}
      {hasMore && (
        <VButton text={st('history_more')} loading={isLoading} onPress={onMore} style={style.more} />
      )}
    </>
  );
};

/** What the rows need of a list that grows page by page. */
const pagedOf = <Row,>(list: {
  /**
   * Pages are joined in their order: pages of 20 and 5 rows become one list of 25. Without data,
   * the result stays undefined, which `Rows` shows as loading.
   */
  data?: readonly { rows: Row[] }[];
  error: unknown;
  hasNextPage: boolean;
  isFetching: boolean;
  fetchNextPage: () => unknown;
  refetch: () => unknown;
}) => ({
  rows: list.data?.flatMap(({ rows }) => rows),
  error: list.error,
  hasMore: list.hasNextPage,
  isLoading: list.isFetching,
  // `void` drops the returned promise, as the button expects a handler without a result. A failure
  // reaches the user through `error`.
  onMore: () => void list.fetchNextPage(),
  onRetry: () => void list.refetch(),
});

/**
 * This hook already returns one flat list under names of its own, so it is mapped by hand instead
 * of with `pagedOf`.
 */
const Positions = ({ symbol, isActive }: Asked) => {
  const list = usePositionHistory({ symbol }, isActive);
  return (
    <Rows
      rows={list.listData}
      draw={(data) => <HistoryPositionCard key={data.position_id} data={data} />}
      error={list.error}
      hasMore={list.hasMore}
      isLoading={list.refreshing || list.loading}
      onMore={list.loadMore}
      onRetry={list.refresh}
    />
  );
};

const Orders = ({ symbol, isActive }: Asked) => (
  <Rows
    {...pagedOf(useCustomOrderHistory(symbol, isActive))}
    draw={(order) => <OrderCard key={order.id} order={order} isEnded />}
  />
);

const Triggers = ({ kind, symbol, isActive }: Asked & { kind: TriggerModeUI }) => (
  <Rows
    {...pagedOf(useTriggerHistory(kind, symbol, isActive))}
    draw={(order) => <TriggerCard key={order.trigger_id} order={order} isEnded />}
  />
);

/**
 * The hook takes no pair, so the filter is applied here to the rows that have loaded. While they
 * are undefined they stay so, and the loading view is kept.
 */
const Trends = ({ symbol, isActive }: Asked) => {
  const list = pagedOf(useTrendOrderHistory(isActive));
  return (
    <Rows
      {...list}
      rows={list.rows?.filter((order) => !symbol || order.symbol === symbol)}
      draw={(order) => <TrendCard key={order.hm_order_id} order={order} isEnded />}
    />
  );
};

/**
 * Sets the order of the tabs. A kind added to the source list also needs an entry in `lists`, or
 * the types no longer match.
 */
const kinds = ['positions', ...DELEGATE_LIST_SOURCE_TYPES] as const;
type Kind = (typeof kinds)[number];

const lists: Record<Kind, (asked: Asked) => ReactNode> = {
  positions: Positions,
  orders: Orders,
  // These wrappers are created once, outside of `History`. Created during a render, they would be
  // new components each time, and React would remount the list and lose its state.
  triggers: (asked) => <Triggers kind="NORMAL" {...asked} />,
  tp_sl: (asked) => <Triggers kind="TP_SL" {...asked} />,
  track: (asked) => <Triggers kind="TRACK_BACK" {...asked} />,
  trends: Trends,
};

/** What has ended: positions, and orders of each kind. */
export const History = ({ symbol, isActive }: { symbol: string; isActive: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [kind, setKind] = useState<Kind>('positions');
  // 'all' passes no symbol to the list; 'this' passes the pair that `History` was given.
  const [pairs, setPairs] = useState<'all' | 'this'>('all');
  const List = lists[kind];
  return (
    <>
      <ScrollView
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        style={style.kinds}
        contentContainerStyle={style.row}
      >
        {kinds.map((one) => (
          <NewTabBarItem
            key={one}
            tabKey={one}
            title={one === 'positions' ? st('history_positions') : st(`orders_kind_${one}`)}
            selected={one === kind}
            onSelect={() => setKind(one)}
          />
        ))}
      </ScrollView>
      <View style={style.filter}>
        <SimpleDropDownSelector
          label={st('history_pairs')}
          options={[
            { value: 'all', label: st('history_pairs_all') },
            { value: 'this', label: st('history_pairs_this') },
          ]}
          value={pairs}
          onSelect={setPairs}
        />
      </View>
      <List key={kind} symbol={pairs === 'this' ? symbol : undefined} isActive={isActive} />
    </>
  );
};

const styles = createStyles(() => ({
  place: { paddingVertical: 32 },
  more: { marginTop: 12 },
  kinds: { flexGrow: 0, marginHorizontal: -16 },
  row: { gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4 },
  filter: { flexDirection: 'row' },
}));
