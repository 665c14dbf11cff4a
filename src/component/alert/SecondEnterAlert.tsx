import type { ReactNode } from 'react';
import { catchError, concat, defer, EMPTY, ignoreElements, type Observable, of, switchMap, take } from 'rxjs';
import type { Theme } from '@/base/theme/theme';
import { TickOnce } from '../choice/TickOnce';
import { alertWith, ask } from './ask';
import { inDialog } from './places';

interface Options {
  theme: Theme;
  title?: string;
  content?: ReactNode;
  leftText: string;
  rightText: string;
  /** What is ticked, as a rule not to ask again. */
  secondEnterText: string;
  /** Callers say so where a refusal has nothing to keep. It never has: who refuses is asked again. */
  ignoreCheck?: boolean;
  /** Keeps the tick. It has told of it, or ended, before the alert answers. */
  checkEffect?: (isChecked: boolean) => Observable<unknown>;
}

/** Asks once more before a step, with something to tick. The tick is only kept with a yes. */
export const SecondEnterAlert = (options: Options): Observable<boolean> => {
  const { leftText, rightText, secondEnterText, ignoreCheck: _ignored, checkEffect, ...frame } = options;
  return defer(() => {
    let isChecked = false;
    const tick = <TickOnce label={secondEnterText} onChange={(next) => (isChecked = next)} />;
    const choices = [
      { name: leftText, answer: false },
      { name: rightText, answer: true },
    ];
    const keep = () =>
      checkEffect?.(isChecked).pipe(
        take(1),
        ignoreElements(),
        catchError(() => EMPTY),
      ) ?? EMPTY;
    return ask(inDialog, alertWith({ ...frame, children: tick }, choices), {
      kind: 'second enter',
      ifLeft: false,
    }).pipe(switchMap((isYes) => concat(isYes ? keep() : EMPTY, of(isYes))));
  });
};
