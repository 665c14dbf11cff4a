import { defer, filter, finalize, map, type Observable, of } from 'rxjs';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { $st } from '@/base/texts/translate';
import { change, VerifiedRequest } from '@/change/change';
import { type Check, OutdatedError } from '@/change/checks';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { confirmWithScreenLock } from '@/platform/proof/screenLock';
import type { CardChangeName, CardChoices, CardReplies } from './cardChoices';
import { cardChanges } from './changes';
import { refreshCards } from './refreshCards';
import { verifyCardAction } from './verification/verifyCardAction';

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
  type Result = CardReplies[Name];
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
      const requestData = description.body(frozenChoice);
      // Undefined if the service requires no verification.
      const actionToVerify = description.verificationAction?.(frozenChoice);
      const post = (id: string, proof: Fields = {}) =>
        Network.post({
          url: `${hosts().straitsXHost}/${description.path(frozenChoice)}`,
          data: { ...requestData, ...proof },
          authType: AuthType.Access,
          // `true` sends no id. The service stores none for changes such as new limits, as repeating them does no harm.
          once: description.storesRequestId ? id : true,
        }).pipe(map((response) => description.read(isRecord(response) ? response : {}, frozenChoice)));
      const postWithProgress = (id: string) =>
        defer(() => {
          ProgressHud.show();
          return post(id);
        }).pipe(finalize(ProgressHud.dismiss));
      // Verifies the user, but doesn't send the request: it emits it as `VerifiedRequest`. As the verification can take minutes, `send`
      // repeats the checks before it sends that request.
      const verify = (id: string, action: VerifyCodeAction): Observable<VerifiedRequest<Result>> =>
        verifyCardAction(action, requestData, (txn_id) =>
          of(new VerifiedRequest(() => post(id, { txn_id }))),
        ).pipe(
          // Passes all values. It only tells the compiler their type, as `verifyCardAction` emits `unknown`.
          filter((emitted) => emitted instanceof VerifiedRequest),
        );
      const sendOnce = (id: string): Observable<Result | VerifiedRequest<Result>> =>
        actionToVerify ? verify(id, actionToVerify) : postWithProgress(id);
      // Transfers and orders leave a record with the request's id, and final decisions stay. Limits and other settings can be replaced
      // later, so a retry can't conclude from their current values whether the first request has arrived.
      const hasLastingResult = description.storesRequestId || description.isFinal;
      const result = await send(sendOnce, (sent) => description.find(frozenChoice, sent), {
        createsRecord: hasLastingResult,
        startsWithVerification: actionToVerify !== undefined,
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
