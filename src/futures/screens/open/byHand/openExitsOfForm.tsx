import { openSheet } from '@/component/sheet/appSheet';
import type { Exit, Exits } from '@/futures/exits/exit';
import { type Ordered, useOrderHolding } from '@/futures/exits/useHolding';
import { ExitForm } from '@/futures/screens/exits/ExitForm';
import { HowByHand } from '@/futures/screens/exits/HowByHand';

interface Props {
  order: Ordered;
  exits: Exits;
  /** Takes what was changed. */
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

/** All that can be said of the exits of an order that is still in its form. */
export const openExitsOfForm = (props: Props) => {
  const close = openSheet(<OrderExits {...props} onDone={() => close()} />, ['90%']);
};
