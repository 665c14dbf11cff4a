/*
 * Shows the rows of an order in a sheet and turns the user's response into an Observable of a
 * boolean. The confirm button answers true, while the cancel button leaves the sheet, which counts
 * as false. The tick below the rows can also switch off the `tradeOrder` preference.
 */
import { useState } from 'react';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { TickOnce } from '@/component/choice/TickOnce';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SetAppPreferences } from '@/trade_api/choices/appPreferences';

interface Order {
  title: string;
  rows: readonly { title: string; value: string }[];
}

interface Props extends Order {
  onCancel: () => void;
  onSubmit: () => void;
}

const TradeConform = ({ title, rows, onCancel, onSubmit }: Props) => {
  const st = useStr();
  // The tick lives only in the sheet until the order is confirmed. Ticking it and then cancelling
  // leaves the preference as it was.
  const [isEnough, setEnough] = useState(false);
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: st('trade_enter'),
          onPress: () => {
            if (isEnough) SetAppPreferences('tradeOrder', false);
            onSubmit();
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
    inSheet([490]),
    ({ answer, leave }) => <TradeConform {...order} onCancel={leave} onSubmit={answer(true)} />,
    { ifLeft: false, kind: 'futuresOrder' },
  );
