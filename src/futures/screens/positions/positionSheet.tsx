import type { ComponentType } from 'react';
import { useStr } from '@/base/texts/translate';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { FuturesPosition } from '../../account/customAsset';
import { usePosition } from '../../account/futuresAccount';

export interface PositionFormProps {
  position: FuturesPosition;
  onDone: () => void;
}

interface Props {
  id: string;
  Form: ComponentType<PositionFormProps>;
  onDone: () => void;
}

/** Stands in the place of a form whose position has been closed meanwhile. */
export const PositionGone = ({ onDone }: { onDone: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame title={st('position_gone_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('position_gone_text')}
    </SheetFrame>
  );
};

/** Follows the position while it is open: what a stop closes meanwhile can't be changed any more. */
const PositionSheet = ({ id, Form, onDone }: Props) => {
  const position = usePosition(id);
  return position ? <Form position={position} onDone={onDone} /> : <PositionGone onDone={onDone} />;
};

/** Opens a form that changes a position, or what it is closed by. */
export const openPositionSheet = (
  { position_id: id }: FuturesPosition,
  Form: ComponentType<PositionFormProps>,
  height: SnapPoint,
) => {
  const close = openSheet(<PositionSheet id={id} Form={Form} onDone={() => close()} />, [height]);
};
