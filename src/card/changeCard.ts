import { defer, filter, finalize, map, type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { basisNotDeclared } from '@/change/basis';
import { change, VerifiedRequest } from '@/change/change';
import type { Check } from '@/change/checks';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { type Fields, hosts } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';
import { type CardChangeName, cardChanges, type CardChoices, type CardReplies } from './changes';
import { proveForCard } from './proof/proveForCard';
import { refreshCards } from './refreshCards';

interface Running<Choice, Reply> {
  /** Has the user say yes to the very choice that is then sent: `() => ask(inDialog, …)`. A no, or nothing, ends it. */
  confirm?: (choice: Choice) => Observable<unknown>;
  /** Whether what its question says still holds, right before it is sent. */
  check?: Check;
  /** Instead of the usual toasts. */
  tell?: (end: ChangeOutcome<Reply>) => void;
}

/**
 * The one road for whatever users change about their cards: shown, proved where the service asks for it, and sent once.
 *
 *     const { end } = await changeCard('setStatus', { card, status: 'FROZEN' });
 *
 * After a lost answer the next tap looks for what came of it before it asks for a proof.
 */
export const changeCard = <Name extends CardChangeName>(
  name: Name,
  choice: CardChoices[Name],
  { confirm, check: look, tell }: Running<CardChoices[Name], CardReplies[Name]> = {},
): Promise<ChangeOutcome<CardReplies[Name]>> => {
  const {
    lockKey,
    path,
    body,
    dedupeBy,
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
    what: `card.${name}`,
    choice,
    basis: basisNotDeclared,
    dedupeBy,
    steps: async (frozen, { ask, check, send }) => {
      if (look) await check(look);
      if (confirm) await ask(confirm(frozen));
      const said = body(frozen);
      const used = usage?.(frozen);
      const post = (id: string, proof: Fields = {}) =>
        Network.post({
          url: `${hosts().straitsXHost}/${path(frozen)}`,
          data: { ...said, ...proof },
          authType: AuthType.Access,
          // The others are the same when they come twice, and know no id.
          once: hasOwnId ? id : true,
        }).pipe(map((answer) => read(isRecord(answer) ? answer : {}, frozen)));
      const sendOnce = (id: string): Observable<Reply | VerifiedRequest<Reply>> =>
        used
          ? proveForCard(used, said, (txn_id) => of(new VerifiedRequest(() => post(id, { txn_id })))).pipe(
              filter((end) => end instanceof VerifiedRequest),
            )
          : defer(() => {
              ProgressHud.show();
              return post(id);
            }).pipe(finalize(ProgressHud.dismiss));
      const reply = await send(sendOnce, (sent) => find(frozen, sent), {
        createsRecord: hasOwnId ?? isFinal,
      });
      const failed = failure?.(reply);
      if (failed) throw new Error($st(failed));
      return reply;
    },
    tell: (end) => {
      (tell ?? reportOutcome($st(done)))(end);
      if (end.end !== 'stopped') void refreshCards();
    },
  });
};
