/*
 * Shows the orders that wait, one kind at a time. A tap on a pill changes the chosen kind, the
 * table `lists` turns that kind into a component, and that component reads its own rows and hands
 * them to `Rows` with a card to draw and a way to ask again. The numbers on the pills come from
 * the same hooks as the rows. `isActive` goes down unchanged to each of those hooks, for the
 * counts as well as for the list in view.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { counted } from '@/component/tabs/counted';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { refreshCustomOrders, useCustomOrders } from '../../exit/customOrders';
import { refreshTriggers, useOpenTriggers } from '../../exit/liveTriggers';
import { useOpenTrendOrders } from '../../exit/trendOrders';
import type { TriggerModeUI } from '../../terms/triggers';
import { WaitingList } from '../positions/WaitingList';
import { OrderCard, TrendCard, TriggerCard } from './OrderCards';
import { DELEGATE_LIST_SOURCE_TYPES, type DelegateListType } from './listKinds';

interface RowsProps<Row> {
  rows?: readonly Row[];
  draw: (row: Row) => ReactNode;
  onRetry: () => void;
}

/**
 * Missing rows and no rows are different answers: `undefined` means nothing is known yet and
 * offers a retry, while an empty array is a real result and gets the empty text. The check for
 * `undefined` has to come first, as the next one reads `length`. `draw` must put a key on what it
 * returns, because its results are rendered as a plain array.
 */
const Rows = <Row,>({ rows, draw, onRetry }: RowsProps<Row>) => {
  const st = useStr();
  if (!rows) return <WaitingList onRetry={onRetry} />;
  if (!rows.length) return <EmptyComponent text={st('orders_none')} style={{ paddingVertical: 32 }} />;
  return rows.map(draw);
};

interface Active {
  isActive: boolean;
}

const LimitOrders = ({ isActive }: Active) => (
  <Rows
    rows={useCustomOrders(isActive)}
    draw={(order) => <OrderCard key={order.id} order={order} />}
    onRetry={refreshCustomOrders}
  />
);

const Triggers = ({ kind, isActive }: Active & { kind: TriggerModeUI }) => (
  <Rows
    rows={useOpenTriggers(kind, isActive)}
    draw={(order) => <TriggerCard key={order.trigger_id} order={order} />}
    onRetry={refreshTriggers}
  />
);

const Trends = ({ isActive }: Active) => {
  // `data` goes to `Rows` as it is, so it counts as still waiting for as long as it is
  // `undefined`.
  const { data, refetch } = useOpenTrendOrders(isActive);
  return (
    <Rows
      rows={data}
      draw={(order) => <TrendCard key={order.hm_order_id} order={order} />}
      onRetry={() => void refetch()}
    />
  );
};

/**
 * The components stand at module level so that each keeps its identity between renders; made
 * inside `OpenOrders`, they would be mounted anew with each render. The `Record` type makes a new
 * kind fail to compile until it has a list here.
 */
const lists: Record<DelegateListType, (props: Active) => ReactNode> = {
  orders: LimitOrders,
  triggers: (props) => <Triggers key="NORMAL" kind="NORMAL" {...props} />,
  tp_sl: (props) => <Triggers key="TP_SL" kind="TP_SL" {...props} />,
  track: (props) => <Triggers key="TRACK_BACK" kind="TRACK_BACK" {...props} />,
  trends: Trends,
};

/**
 * A kind that is absent or `undefined` is not known yet, which is not the same as 0.
 */
type Counts = Partial<Record<DelegateListType, number>>;

/** How many orders of each kind wait, as far as it is known. */
export const useOrderCounts = (isActive: boolean): Counts => ({
  orders: useCustomOrders(isActive)?.length,
  triggers: useOpenTriggers('NORMAL', isActive)?.length,
  tp_sl: useOpenTriggers('TP_SL', isActive)?.length,
  track: useOpenTriggers('TRACK_BACK', isActive)?.length,
  trends: useOpenTrendOrders(isActive).data?.length,
});

/** The orders that wait, one kind at a time. */
export const OpenOrders = ({ isActive }: Active) => {
  const [kind, setKind] = useState<DelegateListType>('orders');
  const st = useStr();
  const counts = useOrderCounts(isActive);
  // The capital letter matters: JSX would take a lower-case name for a built-in element.
  const List = lists[kind];
  return (
    <>
      <ChoicePills
        choices={DELEGATE_LIST_SOURCE_TYPES.map((key) => ({
          key,
          title: counted(st(`orders_kind_${key}`), counts[key]),
        }))}
        chosen={kind}
        onChoose={setKind}
        style={{ marginHorizontal: -16 }}
      />
      <List isActive={isActive} />
    </>
  );
};
