/*
 * Follows and unfollows an expert by sending a change to one address per expert. Both functions
 * run through `change` with the expert's own lock key, and both pass a check that reads the expert
 * again if the response is lost. Unfollowing first needs the user's confirmation. After the
 * request, the expert is fetched again.
 */
import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { noPrecondition } from '@/change/precondition';
import { FormatterCommentError as errorText, reportPostOutcome } from '@/community/reactions/errorTexts';
import { toast } from '@/component/toast/toast';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts, sendChange } from '@/network/request/requests';
import { type Expert, expertLockKey, kolDetailGet, refetchExpert } from './expert';
import { isolatedName } from './isolatedName';

/**
 * The id is encoded to stay a single path segment: "a/b" becomes "a%2Fb" instead of adding a level
 * to the address.
 */
const urlOf = (id: string) => `${hosts().tradeServiceHost}/follow/subscriptions/${encodeURIComponent(id)}/`;

/** For the search after a lost response: emits true if the change has succeeded, else `undefined`. */
const verifyFollowState = (id: string, shouldFollow: boolean) => () =>
  kolDetailGet({ kol_id: id }).pipe(map((expert) => (expert?.followed === shouldFollow ? true : undefined)));

export const followKol = ({ id, name }: Expert) =>
  change({
    lockKey: expertLockKey(id),
    kind: 'community.follow',
    // The lock key already identifies the expert.
    choice: {},
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    // After a lost response, only an expert that reads `followed: true` counts as success. The old
    // state or a missing expert gives `undefined`.
    steps: async (_, { send }) => {
      await send(
        (requestId) => sendChange(urlOf(id), {}, { once: requestId }).pipe(map(() => true)),
        verifyFollowState(id, true),
      );
      // Must come after the request: a fetch started earlier could still read the old state.
      await refetchExpert(id);
    },
    onOutcome: reportPostOutcome(
      $st('kol_followed', { name: isolatedName(name) || $st('community_somebody') }),
    ),
  });

/** `confirmUnfollow`: shows the confirmation dialog. */
export const unFollowKol = ({ id }: Expert, confirmUnfollow: () => Observable<boolean>) =>
  change({
    lockKey: expertLockKey(id),
    kind: 'community.unfollow',
    choice: {},
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    steps: async (_, tools) => {
      // Asked before anything is sent: if the answer is false, the outcome is "stopped" and the
      // expert stays followed.
      await tools.askUser(confirmUnfollow());
      await tools.send(
        // `once: true`, as this endpoint doesn't accept an id.
        () =>
          Network.delete$({ url: urlOf(id), authType: AuthType.Access, once: true }).pipe(map(() => true)),
        verifyFollowState(id, false),
      );
      await refetchExpert(id);
    },
    // A rejection gets the special message with its reason, unless its error is a
    // `NothingSentError`. That one goes to the shared report, as do the other outcomes.
    onOutcome: (outcome) => {
      if (outcome.status === 'rejected' && !(outcome.error instanceof NothingSentError))
        toast(`${$st('expert_cancel_follow_failed_toast')} ${errorText(outcome.error, $st)}`, 4000);
      else reportPostOutcome($st('kol_cancel_follow_success_toast'))(outcome);
    },
  });
