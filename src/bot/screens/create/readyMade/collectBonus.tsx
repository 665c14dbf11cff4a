import { defer, map, type Observable, of, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { userChange$ } from '@/network/user/userChange';
import { bonusButtons } from '@/rewards/bonuses/bonusButtons';
import { bonusTaskRegisterAndCollect, type FailedTask, textOfRefusal } from '@/rewards/bonuses/taskResults';

/** Says why there is no bonus, and what can be done about it. No bot is created then. */
const tellRefused = (refused: FailedTask): Observable<false> => {
  const way = refused.btnType && bonusButtons[refused.btnType];
  return ask<false | (() => void)>(
    inSheet([300]),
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

/** Collected, and not used yet: who backs out of the grid has the bonus for the next try. */
const collected = new Map<string, string>();
userChange$.subscribe(() => collected.clear());

/** Once a grid has used it, only the servers can tell what the task still gives. */
export const forgetBonus = (taskId: string) => collected.delete(taskId);

/** The bonus of an activity's task. */
export const collectBonus = (taskId: string): Observable<string | false> =>
  defer(() => {
    const known = collected.get(taskId);
    if (known) return of(known);
    return bonusTaskRegisterAndCollect(taskId).pipe(
      switchMap((result) => {
        if (result.state === 'failed') return tellRefused(result);
        collected.set(taskId, result.bonus_id);
        return of(result.bonus_id);
      }),
    );
  });
