/*
 * Shows the rows of an order in a sheet and resolves to true only when the user confirms. The
 * number given to inSheet grows with the rows: three of them make 220 + 36 * 3 = 328. The sheet
 * can also switch off the preference behind this question, but it never reads it, so whether to
 * ask at all has to be decided before confirmOrder is called.
 */
import { useState } from 'react';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TickOnce } from '@/component/choice/TickOnce';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type AppSwitch, SetAppPreferences } from '../choices/appPreferences';

interface Order {
  title: string;
  rows: readonly { title: string; value: string }[];
  /** What sends it. */
  yes: string;
  /** The choice by which users are asked. The sheet can turn it off. */
  preference: AppSwitch;
}

interface Props extends Order {
  onCancel: () => void;
  onConfirm: () => void;
}

const ConfirmOrder = ({ title, rows, yes, preference, onCancel, onConfirm }: Props) => {
  const st = useStr();
  // A tick is only remembered here; cancelling drops it and leaves the preference as it was.
  const [isEnough, setEnough] = useState(false);
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: yes,
          onPress: () => {
            // Written on confirmation alone, and before onConfirm gives the answer, so what
            // follows the answer comes after the call that changes the preference.
            if (isEnough) SetAppPreferences(preference, false);
            onConfirm();
          },
        },
      ]}
    >
      <ParamsList data={rows} />
      <TickOnce label={st('dont_show_dialog')} onChange={setEnough} />
    </SheetFrame>
  );
};

/** Says what will be sent. Only a yes sends it. */
export const confirmOrder = (order: Order): Observable<boolean> =>
  ask<boolean>(
    inSheet([220 + 36 * order.rows.length]),
    ({ answer, leave }) => <ConfirmOrder {...order} onCancel={leave} onConfirm={answer(true)} />,
    { ifLeft: false, kind: 'confirmOrder' },
  );
