import { openSheet } from '@/component/sheet/appSheet';
import type { Exit, Exits } from '@/futures/exits/exit';
import { type PlannedOrder, useOrderPositionToExit } from '@/futures/exits/manualPositionToExit';
import { ExitForm } from '@/futures/screens/exits/ExitForm';
import { ManualExitOptions } from '@/futures/screens/exits/ManualExitOptions';

interface Props {
  order: PlannedOrder;
  /** Take-profit and stop-loss, as entered so far. */
  exits: Exits;
  /** Whether an exit can close a part of the order. */
  hasQuantity: boolean;
  /** Receives only the changed exits. */
  onEnter: (exits: readonly Exit[]) => void;
}

const ExitsOfForm = ({ order, exits, hasQuantity, onEnter, onDone }: Props & { onDone: () => void }) => (
  <ExitForm
    positionToExit={useOrderPositionToExit(order)}
    ExitOptions={ManualExitOptions}
    hasQuantity={hasQuantity}
    isToOpen
    initialExits={exits}
    // Nothing is sent, so nothing has to be locked.
    lockKey=""
    onSend={async (changedExits) => {
      onEnter(changedExits);
      return { acceptedModes: changedExits.map(({ mode }) => mode) };
    }}
    onDone={onDone}
  />
);

/** Opens a sheet with all settings for the take-profit and stop-loss of an order that isn't placed yet. */
export const openExitsOfForm = (props: Props) => {
  const close = openSheet(<ExitsOfForm {...props} onDone={() => close()} />);
};
