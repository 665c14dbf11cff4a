import { defer, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { type Check, OutdatedError } from '@/change/checks';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { confirmWithScreenLock } from '@/platform/proof/screenLock';
import type { CardChangeName, CardChoices, CardReplies } from './cardChoices';
import { cardChanges } from './changes';
import { createCardRequest } from './createCardRequest';
import { refreshCards } from './refreshCards';

interface Options<Choice, Result> {
  /** Asks the user to confirm exactly what will be sent: `() => ask(presentInDialog, …)`. Nothing is sent unless confirmed. */
  confirm?: (choice: Choice) => Observable<unknown>;
  /** Checks right before sending that the confirmed data is still correct. */
  check?: Check;
  /** Replaces the default toasts. */
  onOutcome?: (outcome: ChangeOutcome<Result>) => void;
}

/** Omits `displayed`, so that a retry is recognised even if the form has been updated since. */
const withoutDisplayedValues = (choice: object) => ({ ...choice, displayed: undefined });

/**
 * Sends a change of a card. All changes in `cardChanges` go through this function: it asks for a confirmation and, if the service
 * requires one, for a verification.
 *
 *     const { status } = await changeCard('setStatus', { card, status: 'FROZEN' });
 *
 * After a lost response, the next tap looks for the result before it asks for another verification.
 */
export const changeCard = <Name extends CardChangeName>(
  name: Name,
  choice: CardChoices[Name],
  { confirm, check: checkBeforeSending, onOutcome }: Options<CardChoices[Name], CardReplies[Name]> = {},
): Promise<ChangeOutcome<CardReplies[Name]>> => {
  const description: (typeof cardChanges)[Name] = cardChanges[name];
  return change({
    lockKey: description.lockKey(choice),
    kind: `card.${name}`,
    choice,
    precondition: description.precondition(choice),
    dedupeBy: description.dedupeBy ?? withoutDisplayedValues,
    steps: async (frozenChoice, { askUser, check, send }) => {
      // Forms don't offer such choices. This is a second check, such as against a limit of 0, which would remove the limit.
      if (description.isValid?.(frozenChoice) === false) throw new OutdatedError();
      if (checkBeforeSending) await check(checkBeforeSending);
      if (confirm) await askUser(confirm(frozenChoice));
      if (description.needsScreenLock?.(frozenChoice))
        await askUser(defer(() => confirmWithScreenLock($st('biometrics_auth_prompt'))));
      const { request, startsWithVerification } = createCardRequest(description, frozenChoice);
      const search = (sent: SentRequest) => description.findAfterLostResponse(frozenChoice, sent);
      const result = await send(request, search, {
        startsWithVerification,
        // Limits and other settings can be replaced later, so a retry can't conclude from their current values whether the first
        // request has arrived. Permanent results show it, as new records do.
        createsRecord: description.storesRequestId || description.hasPermanentResult,
      });
      // The service can accept a request, but report in its response that the change has failed.
      const failureText = description.failure?.(result);
      if (failureText) throw new Error($st(failureText));
      return result;
    },
    onOutcome: (outcome) => {
      (onOutcome ?? reportOutcome($st(description.successText)))(outcome);
      if (outcome.status !== 'stopped') void refreshCards();
    },
  });
};
