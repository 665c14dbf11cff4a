import { map, type Observable, of, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { bonusButtons } from '@/rewards/bonuses/bonusButtons';
import { bonusTaskRegisterAndCollect, type FailedTask, textOfRefusal } from '@/rewards/bonuses/taskResults';

/** Says why there is no bonus, and what can be done about it. No bot is created then. */
const tellRefused = (refused: FailedTask): Observable<false> => {
  const way = refused.btnType && bonusButtons[refused.btnType];
  return ask<false | (() => void)>(
    inSheet(),
    ({ answer, leave }) => (
      <SheetFrame
        title={$st('bonus_grid_refused')}
        actions={[
          { text: $st('button_cancel'), onPress: leave },
          ...(way ? [{ text: way.text(), onPress: answer(() => way.go(refused)) }] : []),
        ]}
      >
        {textOfRefusal(refused)}
      </SheetFrame>
    ),
    { ifLeft: false },
  ).pipe(
    map((go) => {
      if (go) go();
      return false;
    }),
  );
};

/** The bonus of an activity's task. Who backs out of the grid has it for the next try. */
export const collectBonus = (taskId: string): Observable<string | false> =>
  bonusTaskRegisterAndCollect(taskId).pipe(
    switchMap((result) => (result.state === 'failed' ? tellRefused(result) : of(result.bonus_id))),
  );
