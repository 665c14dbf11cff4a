import type { ComponentType } from 'react';
import { useStr } from '@/base/texts/translate';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { useActiveOrder } from '../../../oneClick/orderLists';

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
  const st = useStr();
  const order = useActiveOrder(id);
  if (order) return <Form order={order} onDone={onDone} />;
  return (
    <SheetFrame title={st('position_gone_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('position_gone_text')}
    </SheetFrame>
  );
};

/** Opens a form that changes a one-click position. */
export const openOrderSheet = (
  { hm_order_id: id }: SimpleFuturesOrder,
  Form: ComponentType<OrderFormProps>,
  height: SnapPoint,
) => {
  const close = openSheet(<OrderSheet id={id} Form={Form} onDone={() => close()} />, [height]);
};
