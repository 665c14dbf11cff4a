/*
 * Opens a sheet around any form that edits a one-click order. Only the id is taken from the order
 * that the caller passes; the order itself is looked up by that id on each render, so the form
 * works on the listed order and not on the caller's copy.
 */
import type { ComponentType } from 'react';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';
import { useActiveOrder } from '../../oneClick/orderLists';
import { oneClickInWork } from '../../oneClick/positionChanges';
import { FollowedPosition } from './positionSheet';

export interface OrderFormProps {
  order: SimpleFuturesOrder;
  onDone: () => void;
}

interface Props {
  id: string;
  /**
   * Any component that takes an order and a callback for its end fits here.
   */
  Form: ComponentType<OrderFormProps>;
  onDone: () => void;
}

const OrderSheet = ({ id, Form, onDone }: Props) => (
  <FollowedPosition position={useActiveOrder(id)} thing={oneClickInWork(id)} onDone={onDone}>
    {(order, leave) => <Form order={order} onDone={leave} />}
  </FollowedPosition>
);

/** Opens a form that changes a one-click position. */
export const openOrderSheet = (
  { hm_order_id: id }: SimpleFuturesOrder,
  Form: ComponentType<OrderFormProps>,
  height: SnapPoint,
) => {
  const close = openSheet(<OrderSheet id={id} Form={Form} onDone={() => close()} />, [height]);
};
