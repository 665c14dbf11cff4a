import { from, map, type Observable, of } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { NewBot } from '@/bot/create/startBot';
import type { Summary } from '@/bot/create/summary';
import {
  type LeaderTerms,
  leaderTermsOf,
  type Named,
  publishedBot,
  publishedOrder,
} from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isCopyType, isFollow } from '@/bot/read/follows';
import { OutdatedError } from '@/change/checks';
import { queries } from '@/network/query/queries';

interface Seed {
  copyType?: string;
  order?: ExchangeOrder;
}

/** What a follower agrees to, on the last sheet before any copy. */
export const shareNotes = ({ leader, leaderShare }: LeaderTerms): string[] => {
  if (Number.isNaN(leaderShare)) return [$st('copy_share_not_told')];
  return leaderShare > 0
    ? [$st('copy_share_agreed', { name: leader, percent: $num(leaderShare, { style: 'percent' }) })]
    : [];
};

/** What is added to a copy earns for its leader, too. */
export const sharedAdditionNotes = (copy: ExchangeOrder): string[] =>
  isFollow(copy) ? shareNotes(leaderTermsOf(copy)) : [];

/** Made as somebody's bot stands, out of a ranking: from then on it is its user's own. */
const unshared: ReadonlySet<string | undefined> = new Set(['ratio_rank', 'home_rank']);

/** Who gets what of a new bot's gain, where it was made from somebody else's. */
const dealNotes = (seed: Seed): string[] => {
  const owed = owedShare(seed);
  if (owed) return shareNotes(owed);
  return seed.order && unshared.has(seed.copyType)
    ? [$st('copy_share_none', { name: leaderTermsOf(seed.order).leader })]
    : [];
};

/** Which part of its gain a new bot owes; nothing where it follows nobody, whatever it was made from. */
export const owedShare = ({ copyType, order }: Seed = {}): LeaderTerms | undefined =>
  order && isCopyType(copyType) ? leaderTermsOf(order) : undefined;

/**
 * Leaders can ask for another part of the gain at any time: a copy starts with the one that its user has read. If there is
 * another one now, the page shows it, and nothing is sent. Some records don't tell it: the last sheet says so. `isSame` judges
 * what else was read of the leader's bot.
 */
export const isLeaderShareUnchanged = (
  { id, type }: Named,
  leaderShare: number,
  isSame: (latest: ExchangeOrder) => boolean = () => true,
): Observable<boolean> =>
  from(queries.fetch({ ...publishedOrder({ id, type }), freshFor: 0 })).pipe(
    map((latest) => {
      if (latest && Object.is(leaderTermsOf(latest).leaderShare, leaderShare) && isSame(latest)) return true;
      void queries.refresh(publishedBot({ id, type }).key);
      throw new OutdatedError();
    }),
  );

/** Whoever makes a bot from a leader's reads what that one gets, and starts it on no other terms. */
export const withAgreedShare = <Typed extends object, Now extends object>(
  bot: NewBot<Typed, Now>,
  type: string,
  seed?: Seed,
): NewBot<Typed, Now> => {
  const seen = owedShare(seed);
  // Most simple bots start with one tap, but not before their user knows who gets a part of the gain.
  const agreement = (): Summary => ({ rows: [{ title: $st('copy_from'), value: seen?.leader }] });
  const summary = bot.summary ?? (seen && seen.leaderShare !== 0 ? agreement : undefined);
  // With a proposal in place of the leader's settings, the new bot follows nobody.
  const owedFor = ({ copyType }: OrderRequest) => owedShare({ ...seed, copyType });
  return {
    ...bot,
    checks: [
      ...(bot.checks ?? []),
      (_form, request) => {
        const owed = owedFor(request);
        return owed
          ? isLeaderShareUnchanged({ id: request.copyFrom ?? '', type }, owed.leaderShare)
          : of(true);
      },
    ],
    summary:
      summary &&
      ((request, form) => {
        const told = summary(request, form);
        const { copyType } = request;
        return { ...told, notes: [...dealNotes({ ...seed, copyType }), ...(told.notes ?? [])] };
      }),
  };
};
