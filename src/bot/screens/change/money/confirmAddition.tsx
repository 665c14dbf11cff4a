import type { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { type Param, ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { Spaced } from '../../pieces/Spaced';
import { type Note, Notes } from '../../pieces/Notes';

interface Addition {
  rows: readonly Param[];
  notes: readonly Note[];
  /** Says what will happen: "Add 20 USDT". */
  action: string;
}

/** Shows once more what is added, and what others get of its gain. Only a yes goes on. */
export const confirmAddition = ({ rows, notes, action }: Addition): Observable<boolean> =>
  ask<boolean>(
    inSheet(),
    ({ answer, leave }) => (
      <SheetFrame
        title={$st('bot_money_confirm')}
        actions={[
          { text: $st('button_cancel'), onPress: leave },
          { text: action, onPress: answer(true) },
        ]}
      >
        <Spaced>
          <ParamsList data={rows} />
          <Notes notes={notes} />
        </Spaced>
      </SheetFrame>
    ),
    { ifLeft: false },
  );
