import { useState } from 'react';
import type { Exit } from '@/futures/exits/exit';

const idsOf = (exits: readonly (Exit | undefined)[]) => exits.flatMap((exit) => exit?.id ?? []);

/**
 * Adds a rule to `onSend`: while the user edits an exit, it can fire, or another device can cancel it. The first attempt to change it
 * then fails with a message (`isGone`). The next one sets a new exit instead.
 */
export const useExitSender = <Result extends { isGone?: boolean }>(
  onSend: (exits: Exit[]) => Promise<Result>,
  enteredExits: readonly (Exit | undefined)[],
  existingExits: readonly Exit[],
) => {
  // The failed attempt can also restart the form, which resets this state but keeps the entered exits. At a first start, there are
  // none.
  const [reportedIds, setReportedIds] = useState<readonly string[]>(() => idsOf(enteredExits));
  /** Removes the id of an exit that no longer exists, so that it is sent as a new one. */
  const toNewIfGone = (exit: Exit): Exit => {
    const isReported = reportedIds.includes(exit.id ?? '');
    const isGone = existingExits.every(({ id }) => id !== exit.id);
    return isReported && isGone ? { ...exit, id: undefined } : exit;
  };
  return async (exits: readonly Exit[]): Promise<Result> => {
    const result = await onSend(exits.map(toNewIfGone));
    if (result.isGone) setReportedIds(idsOf(exits));
    return result;
  };
};
