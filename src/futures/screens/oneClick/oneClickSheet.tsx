import type { ComponentType } from 'react';
import { openSheet } from '@/component/sheet/appSheet';
import { isHistoryOrder } from '@/futures/oneClick/figures';
import { oneClickLockKey } from '@/futures/oneClick/oneClickLockKey';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import { useActiveOrder } from '@/futures/oneClick/orderLists';
import { FollowedPosition, PositionGone } from '@/futures/screens/positions/positionSheet';
import { useOneClickRecord } from './detail/useOneClickRecord';

export interface OneClickFormProps {
  order: OneClickPosition;
  onDone: () => void;
}

interface Props {
  id: string;
  Form: ComponentType<OneClickFormProps>;
  onDone: () => void;
}

const Gone = ({ id, onDone }: Omit<Props, 'Form'>) => {
  const { order } = useOneClickRecord(id, true);
  const wasLiquidated = order && isHistoryOrder(order) ? order.reason_by === 'TAKEOVER' : undefined;
  return <PositionGone {...{ wasLiquidated, onDone }} />;
};

const OrderSheet = ({ Form, ...props }: Props) => (
  <FollowedPosition
    position={useActiveOrder(props.id)}
    lockKey={oneClickLockKey(props.id)}
    gone={<Gone {...props} />}
    onDone={props.onDone}
  >
    {(order, leave) => <Form order={order} onDone={leave} />}
  </FollowedPosition>
);

/** Opens a form for a one-click position as a sheet. */
export const openOneClickSheet = (
  { hm_order_id: id }: OneClickPosition,
  Form: ComponentType<OneClickFormProps>,
) => {
  const close = openSheet(<OrderSheet id={id} Form={Form} onDone={() => close()} />);
};
