import { map, type Observable, of, switchMap } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { bonusButtons } from '@/rewards/bonuses/bonusButtons';
import { type FailedTask, taskErrorText } from '@/rewards/bonuses/taskErrors';
import { bonusTaskRegisterAndCollect } from '@/rewards/bonuses/taskResults';

/** Explains why a bonus was rejected, with a button to resolve it. Emits false, as no bot is created. */
const showRejection = (failedTask: FailedTask): Observable<false> => {
  const solution = failedTask.btnType && bonusButtons[failedTask.btnType];
  return showQuestion<false | (() => void)>(
    presentInSheet(),
    ({ answerWith, close }) => (
      <SheetFrame
        title={$st('bonus_grid_refused')}
        actions={[
          { text: $st('button_cancel'), onPress: close },
          ...(solution
            ? [{ text: solution.text(), onPress: answerWith(() => solution.go(failedTask)) }]
            : []),
        ]}
      >
        {taskErrorText(failedTask)}
      </SheetFrame>
    ),
    { answerIfClosed: false },
  ).pipe(
    map((openSolution) => {
      if (openSolution) openSolution();
      return false;
    }),
  );
};

/**
 * Collects the bonus that pays for a bot. Emits the id of the bonus, or false if it is rejected. If the user then doesn't create
 * the bot, the bonus stays available for the next attempt.
 */
export const collectBonus = (taskId: string): Observable<string | false> =>
  bonusTaskRegisterAndCollect(taskId).pipe(
    switchMap((result) => (result.state === 'failed' ? showRejection(result) : of(result.bonus_id))),
  );
