import type { ComponentType } from 'react';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { useActiveOrder } from '../../../oneClick/orderLists';
import { PositionGone } from '../../positions/positionSheet';

export interface OrderFormProps {
  order: SimpleFuturesOrder;
  onDone: () => void;
}

interface Props {
  id: string;
  Form: ComponentType<OrderFormProps>;
  onDone: () => void;
}

/** Follows the position while it is open: what a stop closes meanwhile can't be changed any more. */
const OrderSheet = ({ id, Form, onDone }: Props) => {
  const order = useActiveOrder(id);
  return order ? <Form order={order} onDone={onDone} /> : <PositionGone onDone={onDone} />;
};

/** Opens a form that changes a one-click position. */
export const openOrderSheet = (
  { hm_order_id: id }: SimpleFuturesOrder,
  Form: ComponentType<OrderFormProps>,
  height: SnapPoint,
) => {
  const close = openSheet(<OrderSheet id={id} Form={Form} onDone={() => close()} />, [height]);
};
