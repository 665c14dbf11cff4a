/*
 * Shows the exit form in a sheet for an order that is still being typed. Confirming it hands the
 * chosen exits back to the caller through a callback, and the sheet closes when the form says it
 * is done.
 */
import { openSheet } from '@/component/sheet/appSheet';
import type { Exit, Exits } from '@/futures/exits/exit';
import { type Ordered, useOrderHolding } from '@/futures/exits/useHolding';
import { ExitForm } from '@/futures/screens/exits/ExitForm';
import { HowByHand } from '@/futures/screens/exits/HowByHand';

interface Props {
  order: Ordered;
  exits: Exits;
  /** Receives only the changed exits. */
  onEnter: (exits: readonly Exit[]) => void;
}

const OrderExits = ({ order, exits, onEnter, onDone }: Props & { onDone: () => void }) => (
  <ExitForm
    holding={useOrderHolding(order)}
    How={HowByHand}
    hasQuantity
    isToOpen
    begin={exits}
    lockKey=""
    onSend={async (chosen) => {
      onEnter(chosen);
      return { set: chosen.map(({ mode }) => mode) };
    }}
    onDone={onDone}
  />
);

/** Opens all exit settings of an order that isn't placed yet. */
export const openExitsOfForm = (props: Props) => {
  // The arrow function reads `close` only when it is called, since the constant has no value until
  // openSheet has returned.
  const close = openSheet(<OrderExits {...props} onDone={() => close()} />, ['90%']);
};
