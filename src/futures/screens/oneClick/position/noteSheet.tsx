/*
 * Edits the note of one position in a sheet. `NoteForm` keeps the text in local state until the
 * user presses the button, then sends it through `change` under a key made from the order's id.
 * The sheet closes itself after a save only if the outcome is `accepted`.
 */
import { useState } from 'react';
import { of } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/component/change/busy';
import { change } from '@/component/change/change';
import { tellEnd } from '@/component/change/tellEnd';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { refreshActiveOrders } from '../../../oneClick/orderLists';
import { SimpleFuturesAPI } from '../../../oneClick/SimpleFuturesAPI';
import { type OrderFormProps, openOrderSheet } from './orderSheet';

/**
 * Applied by the input field. `save` sends the text as it stands, even if it is empty.
 */
const longest = 100;

const NoteForm = ({ order, onDone }: OrderFormProps) => {
  const st = useStr();
  const { hm_order_id: orderId } = order;
  // Read only on mount, so a later refresh of `order` doesn't overwrite what the user is typing.
  const [note, setNote] = useState(order.note ?? '');
  const thing = `oneClick/note/${orderId}`;
  const isBusy = useBusy(thing);
  const save = async () => {
    const { end } = await change({
      thing,
      what: 'note',
      choice: note,
      steps: (text, { send }) =>
        send(
          (once) => SimpleFuturesAPI.editOrderNote({ orderId, note: text }, once),
          () => of(undefined),
        ),
      tell: tellEnd(st('change_success_tip')),
    });
    // Runs for rejected changes too, while the form then stays open with its text.
    refreshActiveOrders();
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st('one_click_note')}
      onClose={onDone}
      actions={[{ text: st('exits_set'), onPress: () => void save(), loading: isBusy }]}
    >
      <FormField label={st('one_click_note')} value={note} onChange={setNote} maxLength={longest} />
    </SheetFrame>
  );
};

/** A few words of one's own beside a position. */
export const openNoteSheet = (order: SimpleFuturesOrder) => openOrderSheet(order, NoteForm, 260);
