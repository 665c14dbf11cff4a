import { map, type Observable } from 'rxjs';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { NothingSentError } from '@/change/NothingSentError';
import { noPrecondition } from '@/change/precondition';
import { FormatterCommentError, reportPostOutcome } from '@/community/reactions/errorTexts';
import { toast } from '@/component/toast/toast';
import { toBoolean, toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { type Expert, expertLockKey, kolDetailGet, refetchExpert } from './expert';
import { isolatedName } from './isolatedName';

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
    steps: async (_, { send }) => {
      await send(
        (requestId) => sendChange(urlOf(id), {}, { once: requestId }).pipe(map(() => true)),
        verifyFollowState(id, true),
      );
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
      await tools.askUser(confirmUnfollow());
      await tools.send(
        // `once: true`, as this endpoint doesn't accept an id.
        () =>
          Network.delete$({ url: urlOf(id), authType: AuthType.Access, once: true }).pipe(map(() => true)),
        verifyFollowState(id, false),
      );
      await refetchExpert(id);
    },
    onOutcome: (outcome) => {
      if (outcome.status === 'rejected' && !(outcome.error instanceof NothingSentError))
        toast(
          `${$st('expert_cancel_follow_failed_toast')} ${FormatterCommentError(outcome.error, $st)}`,
          4000,
        );
      else reportPostOutcome($st('kol_cancel_follow_success_toast'))(outcome);
    },
  });

/** Types of notifications about an expert. Add new ones to the result of `readPushes`, too. */
export const pushTypes = ['post', 'signal', 'bot'] as const;
export type PushType = (typeof pushTypes)[number];
/** All types are undefined if the server's list is incomplete. */
export type Pushes = Partial<Record<PushType, boolean>>;

/** Types that a complete list omits are off. If entries are incomplete, all types are undefined. */
const readPushes = (id: string): Observable<Pushes> =>
  sendQuery(`${hosts().kolApiHost}/push_follow`, { kol_id: id }).pipe(
    map((response) => {
      const { list } = toRecordOrEmpty(response);
      const settings = toRecordList(list);
      const isComplete =
        Array.isArray(list) && settings.every(({ type, push }) => toOptionalText(type) && push !== undefined);
      const isOn = (type: PushType) =>
        isComplete ? settings.some((setting) => setting.type === type && toBoolean(setting.push)) : undefined;
      return { post: isOn('post'), signal: isOn('signal'), bot: isOn('bot') };
    }),
  );

const pushesQueryKey = (id: string) => ['community', 'pushes', id];
export const pushesLockKey = (id: string) => `community/pushes/${id}`;

/** The user's notification settings for an expert. Loaded only if the user follows the expert. */
export const useKolNotificationStatus = (id: string, isFollowed: boolean) => {
  const userId = useAccountInfoUserId();
  return useQuery({
    key: pushesQueryKey(id),
    queryFn: () => readPushes(id),
    enabled: isFollowed && userId !== undefined,
  });
};

export const kolNotificationUpdate = (id: string, type: PushType, push: boolean) =>
  change({
    lockKey: pushesLockKey(id),
    kind: `community.notify/${type}`,
    choice: { kol_id: id, type, push },
    precondition: noPrecondition('sets a switch to the state that the user chose'),
    steps: async (choice, { send }) => {
      await send(
        (requestId) =>
          sendChange(`${hosts().kolApiHost}/push_follow`, choice, { once: requestId }).pipe(map(() => true)),
        () => readPushes(id).pipe(map((pushes) => (pushes[type] === push ? true : undefined))),
      );
      await queries.refresh(pushesQueryKey(id));
    },
    onOutcome: reportPostOutcome(),
  });
