import { defer, filter, finalize, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, VerifiedRequest } from '@/change/change';
import { type Check, OutdatedError } from '@/change/checks';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type CardChangeName, cardChanges, type CardChoices, type CardReplies } from './changes';
import { verifyCardAction } from './proof/verifyCardAction';
import { refreshCards } from './refreshCards';

interface Options<Choice, Reply> {
  /** Asks the user to confirm exactly what will be sent: `() => ask(presentInDialog, …)`. Without a yes, nothing is sent. */
  confirm?: (choice: Choice) => Observable<unknown>;
  /** Checks right before sending that the confirmed data is still correct. */
  check?: Check;
  /** Replaces the default toasts. */
  onOutcome?: (outcome: ChangeOutcome<Reply>) => void;
}

/** Omits `seen`, so that a retry is recognized even if the form has been updated since. */
const withoutSeen = (choice: object) => ({ ...choice, seen: undefined });

/**
 * Sends a change of a card. All changes in `cardChanges` go through this function: it asks for a confirmation and, if the service
 * requires one, for a verification.
 *
 *     const { end } = await changeCard('setStatus', { card, status: 'FROZEN' });
 *
 * After a lost response, the next tap looks for the result before it asks for another verification.
 */
export const changeCard = <Name extends CardChangeName>(
  name: Name,
  choice: CardChoices[Name],
  { confirm, check: checkBeforeSending, onOutcome }: Options<CardChoices[Name], CardReplies[Name]> = {},
): Promise<ChangeOutcome<CardReplies[Name]>> => {
  const {
    lockKey,
    path,
    body,
    precondition,
    isValid,
    dedupeBy = withoutSeen,
    usage,
    hasOwnId,
    isFinal,
    read,
    find,
    failure,
    done,
  }: (typeof cardChanges)[Name] = cardChanges[name];
  type Reply = CardReplies[Name];
  return change({
    lockKey: lockKey(choice),
    kind: `card.${name}`,
    choice,
    precondition: precondition(choice),
    dedupeBy,
    steps: async (frozen, { askUser, check, send }) => {
      if (isValid?.(frozen) === false) throw new OutdatedError();
      if (checkBeforeSending) await check(checkBeforeSending);
      if (confirm) await askUser(confirm(frozen));
      const requestData = body(frozen);
      const verificationAction = usage?.(frozen);
      const post = (id: string, proof: Fields = {}) =>
        Network.post({
          url: `${hosts().straitsXHost}/${path(frozen)}`,
          data: { ...requestData, ...proof },
          authType: AuthType.Access,
          // Changes without an own id can be repeated without harm.
          once: hasOwnId ? id : true,
        }).pipe(map((response) => read(isRecord(response) ? response : {}, frozen)));
      const sendOnce = (id: string): Observable<Reply | VerifiedRequest<Reply>> =>
        verificationAction
          ? verifyCardAction(verificationAction, requestData, (txn_id) =>
              of(new VerifiedRequest(() => post(id, { txn_id }))),
            ).pipe(filter((end) => end instanceof VerifiedRequest))
          : defer(() => {
              ProgressHud.show();
              return post(id);
            }).pipe(finalize(ProgressHud.dismiss));
      const reply = await send(sendOnce, (sent) => find(frozen, sent), {
        createsRecord: hasOwnId ?? isFinal,
      });
      const failureText = failure?.(reply);
      if (failureText) throw new Error($st(failureText));
      return reply;
    },
    onOutcome: (outcome) => {
      (onOutcome ?? reportOutcome($st(done)))(outcome);
      if (outcome.end !== 'stopped') void refreshCards();
    },
  });
};
