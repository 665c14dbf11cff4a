import { type ComponentType, type ReactNode, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { openSheet, type SnapPoint } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { usePosition } from '@/futures/account/futuresAccount';
import { positionInWork } from '@/futures/account/livePosition';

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
const PositionGone = ({ onDone }: { onDone: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame title={st('position_gone_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('position_gone_text')}
    </SheetFrame>
  );
};

interface FollowedProps<Position> {
  /** Nothing once it has ended. */
  position?: Position;
  /** What takes one change of the position at a time. */
  thing: string;
  onDone: () => void;
  children: (position: Position, onDone: () => void) => ReactNode;
}

/**
 * Follows the position while it is open: what a stop closes meanwhile can't be changed any more. What the form itself
 * closes can be gone before the answer is here: the form stays until then.
 */
export const FollowedPosition = <Position,>(props: FollowedProps<Position>) => {
  const { position, thing, onDone, children } = props;
  const isChanging = useBusy(thing);
  const [last, setLast] = useState(position);
  const [isLeft, setLeft] = useState(false);
  if (position !== undefined && position !== last) setLast(position);
  const shown = position ?? (isChanging || isLeft ? last : undefined);
  if (shown === undefined) return <PositionGone onDone={onDone} />;
  return children(shown, () => {
    setLeft(true);
    onDone();
  });
};

const PositionSheet = ({ id, Form, onDone }: Props) => (
  <FollowedPosition position={usePosition(id)} thing={positionInWork(id)} onDone={onDone}>
    {(position, leave) => <Form position={position} onDone={leave} />}
  </FollowedPosition>
);

/** Opens a form that changes a position, or what it is closed by. */
export const openPositionSheet = (
  { position_id: id }: FuturesPosition,
  Form: ComponentType<PositionFormProps>,
  height: SnapPoint,
) => {
  const close = openSheet(<PositionSheet id={id} Form={Form} onDone={() => close()} />, [height]);
};
