import type { ComponentType } from 'react';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import { oneClickInWork } from '@/futures/oneClick/oneClickInWork';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { useActiveOrder } from '@/futures/oneClick/orderLists';
import { FollowedPosition } from '@/futures/screens/positions/positionSheet';

export interface OneClickFormProps {
  order: OneClickPosition;
  onDone: () => void;
}

interface Props {
  id: string;
  Form: ComponentType<OneClickFormProps>;
  onDone: () => void;
}

const OrderSheet = ({ id, Form, onDone }: Props) => (
  <FollowedPosition position={useActiveOrder(id)} thing={oneClickInWork(id)} onDone={onDone}>
    {(order, leave) => <Form order={order} onDone={leave} />}
  </FollowedPosition>
);

/** Opens a form that changes a one-click position. */
export const openOneClickSheet = (
  { hm_order_id: id }: OneClickPosition,
  Form: ComponentType<OneClickFormProps>,
  height: SnapPoint,
) => {
  const close = openSheet(<OrderSheet id={id} Form={Form} onDone={() => close()} />, [height]);
};
