import { type ComponentType, type ReactNode, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useBusy, useFormKey } from '@/change/busy';
import { FormScope } from '@/component/form/FormScope';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { usePosition } from '@/futures/account/futuresAccount';
import { positionLockKey } from '@/futures/account/livePosition';
import { useEndedPosition } from '@/futures/records/endedPositions';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export interface PositionFormProps {
  position: FuturesPosition;
  onDone: () => void;
}

interface Props extends Pick<FuturesPosition, 'symbol'> {
  id: string;
  Form: ComponentType<PositionFormProps>;
  onDone: () => void;
}

interface ClosedNoticeProps {
  /** Undefined while unknown. */
  wasLiquidated?: boolean;
  onDone: () => void;
}

/** Replaces a form whose position was closed meanwhile. */
export const PositionClosedNotice = ({ wasLiquidated, onDone }: ClosedNoticeProps) => {
  const st = useStr();
  return (
    <SheetFrame title={st('position_gone_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {wasLiquidated && st('position_gone_liquidated')}
    </SheetFrame>
  );
};

interface WhileOpenProps<Position> {
  /** Undefined once the position is closed. */
  position?: Position;
  /** Allows one change of the position at a time. */
  lockKey: string;
  /** A `PositionClosedNotice`, shown once the position is closed. */
  closedNotice: ReactNode;
  onDone: () => void;
  children: (position: Position, onDone: () => void) => ReactNode;
}

/**
 * Renders a form for an open position. If the position is closed elsewhere, such as on another device or by a liquidation, a notice
 * replaces the form. If the form itself closes the position, it stays until the sheet has closed.
 */
export const WhilePositionOpen = <Position,>(props: WhileOpenProps<Position>) => {
  const { position, lockKey, closedNotice, onDone, children } = props;
  const isChanging = useBusy(lockKey);
  // Changes when another device has changed the position. `FormScope` then starts the form again with the current values.
  const formKey = useFormKey(lockKey);
  const [lastOpenPosition, setLastOpenPosition] = useState(position);
  const [isSheetClosing, setSheetClosing] = useState(false);
  if (position !== undefined && position !== lastOpenPosition) setLastOpenPosition(position);
  // The form may have closed the position itself: its request is running, or has succeeded, which closes the sheet.
  const mayBeClosedByForm = isChanging || isSheetClosing;
  const displayedPosition = position ?? (mayBeClosedByForm ? lastOpenPosition : undefined);
  if (displayedPosition === undefined) return closedNotice;
  const closeSheet = () => {
    setSheetClosing(true);
    onDone();
  };
  return <FormScope version={formKey}>{children(displayedPosition, closeSheet)}</FormScope>;
};

interface EndedProps extends Omit<Props, 'Form'> {
  /**
   * A time at which the position was still open. Limits the search to later records: without it, the search would load the whole
   * history while the server doesn't have the record yet.
   */
  openSince: number;
}

/** Searches the records for the reason. The server calls a liquidation a takeover. */
const ManualPositionClosedNotice = ({ id, symbol, openSince, onDone }: EndedProps) => (
  <PositionClosedNotice
    wasLiquidated={useEndedPosition(id, { symbol, startTime: openSince })?.isTakeover}
    onDone={onDone}
  />
);

const PositionSheet = ({ Form, ...props }: Props) => {
  // A minute earlier, to find the record of a position that was closed just before the sheet opened.
  const [openSince] = useState(() => now() - minute);
  const latest = usePosition(props.id);
  const [initialQuantity = Number.NaN] = useState(latest?.positionQuantity);
  // Another device can reverse a position, which may keep its id. The form was opened for the previous one, which is closed.
  const isReversed = new SafeDecimal(initialQuantity).times(latest?.positionQuantity ?? 0).lessThan(0);
  return (
    <WhilePositionOpen
      position={isReversed ? undefined : latest}
      lockKey={positionLockKey(props.id)}
      closedNotice={<ManualPositionClosedNotice {...props} openSince={openSince} />}
      onDone={props.onDone}
    >
      {(position, closeSheet) => <Form position={position} onDone={closeSheet} />}
    </WhilePositionOpen>
  );
};

/** Opens a form for a manual position as a sheet. */
export const openPositionSheet = (
  { position_id: id, symbol }: Pick<FuturesPosition, 'position_id' | 'symbol'>,
  Form: ComponentType<PositionFormProps>,
) => {
  const close = openSheet(<PositionSheet id={id} symbol={symbol} Form={Form} onDone={() => close()} />);
};
