/*
 * Opens any form for a one-click position in a sheet that follows the position by its id. The form
 * gets the order from the active list instead of the one the sheet was opened with, and a notice
 * is ready for when the position has closed.
 */
import type { ComponentType } from 'react';
import { openSheet } from '@/component/sheet/appSheet';
import { isHistoryOrder } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useActiveOrder } from '@/futures/oneClick/orderLists';
import { PositionClosedNotice, WhilePositionOpen } from '@/futures/screens/positions/positionSheet';
import { useOneClickRecord } from './detail/useOneClickRecord';

export interface OneClickFormProps {
  order: OneClickOrder;
  onDone: () => void;
}

interface Props {
  id: string;
  Form: ComponentType<OneClickFormProps>;
  onDone: () => void;
}

const ClosedOneClickNotice = ({ id, onDone }: Omit<Props, 'Form'>) => {
  // The record is fetched by id, as this notice is for a position that is no longer open.
  const { order } = useOneClickRecord(id);
  // The server calls a liquidation a takeover. Undefined while the record is loading.
  const wasLiquidated = order && isHistoryOrder(order) ? order.reason_by === 'TAKEOVER' : undefined;
  return <PositionClosedNotice {...{ wasLiquidated, onDone }} />;
};

/**
 * `lockKey` is built from the same id as the lookup, so both concern the same position.
 */
const OrderSheet = ({ Form, ...props }: Props) => (
  <WhilePositionOpen
    position={useActiveOrder(props.id)}
    lockKey={oneClickLockKey(props.id)}
    closedNotice={<ClosedOneClickNotice {...props} />}
    onDone={props.onDone}
  >
    {(order, closeSheet) => <Form order={order} onDone={closeSheet} />}
  </WhilePositionOpen>
);

/** Opens a form for a one-click position as a sheet. */
export const openOneClickSheet = (
  { hm_order_id: id }: OneClickOrder,
  Form: ComponentType<OneClickFormProps>,
) => {
  // `close` is read when the form is done, by which time `openSheet` has returned it.
  const close = openSheet(<OrderSheet id={id} Form={Form} onDone={() => close()} />);
};
