import { from, map, type Observable, of } from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { OrderRequest } from '@/bot/create/createOrder';
import type { NewBot } from '@/bot/create/NewBot';
import type { Summary } from '@/bot/create/summary';
import {
  type BotReference,
  type LeaderTerms,
  leaderTermsOf,
  publishedBot,
  publishedOrder,
} from '@/bot/published/publishedBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isCopyType, isFollow } from '@/bot/read/follows';
import { OutdatedError } from '@/change/checks';
import { queries } from '@/network/query/queries';

// Users can copy the bots of lead traders, who get a share of the copy's profit. The user has to agree to this share.

/** What the settings of a new bot were taken from. */
interface Seed {
  /** Why the settings were copied, such as "copy_trade" or "home_rank". Decides whether the leader gets a share of the profit. */
  copyType?: string;
  /** Bot whose settings were copied. */
  order?: ExchangeOrder;
}

/** Notes on the leader's profit share, shown before every copy starts. */
export const leaderShareNotes = ({ leader, leaderShare }: LeaderTerms): string[] => {
  if (Number.isNaN(leaderShare)) return [$st('copy_share_not_told')];
  return leaderShare > 0
    ? [$st('copy_share_agreed', { name: leader, percent: $num(leaderShare, { style: 'percent' }) })]
    : [];
};

/** Notes shown before funds are added to a copy, as the leader's profit share also applies to them. */
export const sharedAdditionNotes = (copy: ExchangeOrder): string[] =>
  isFollow(copy) ? leaderShareNotes(leaderTermsOf(copy)) : [];

/** Terms of the leader's profit share. Undefined for new settings, and for copy types without a share: see `isCopyType`. */
export const profitShareOf = ({ copyType, order }: Seed = {}): LeaderTerms | undefined =>
  order && isCopyType(copyType) ? leaderTermsOf(order) : undefined;

/**
 * Emits true if the leader's share is still `leaderShare`, the one that the user saw. Otherwise, refreshes the page and throws an
 * `OutdatedError`. An unknown share is `NaN`, and counts as unchanged if it is still unknown. `isSame`: compares further values
 * that the user saw.
 */
export const isLeaderShareUnchanged = (
  { id, type }: BotReference,
  leaderShare: number,
  isSame: (latest: ExchangeOrder) => boolean = () => true,
): Observable<boolean> =>
  from(queries.fetch({ ...publishedOrder({ id, type }), staleTime: 0 })).pipe(
    map((latest) => {
      if (latest && Object.is(leaderTermsOf(latest).leaderShare, leaderShare) && isSame(latest)) return true;
      void queries.refresh(publishedBot({ id, type }).key);
      throw new OutdatedError();
    }),
  );

/**
 * Confirmation for simple bots, such as a stop-limit order, which normally start without one. If their settings were copied, the
 * user has to agree to the leader's share, even if it is unknown (`NaN`).
 */
const agreementSummary = (terms: LeaderTerms | undefined): (() => Summary) | undefined => {
  if (!terms || terms.leaderShare === 0) return undefined;
  return () => ({ rows: [{ title: $st('copy_from'), value: terms.leader }] });
};

/**
 * Adds the leader's profit share to the confirmation of a new bot, and checks before sending that it hasn't changed. `seed`: the
 * bot with whose settings the form opened, if any.
 */
export const withAgreedShare = <FormValues extends object, MarketValues extends object>(
  bot: NewBot<FormValues, MarketValues>,
  type: string,
  seed?: Seed,
): NewBot<FormValues, MarketValues> => {
  // If the user has replaced the leader's settings by suggested ones, the request has another copy type than `seed`, and the leader
  // gets no share.
  const shareTermsFor = ({ copyType }: OrderRequest) => profitShareOf({ ...seed, copyType });
  const checkShare = (request: OrderRequest) => {
    const shareTerms = shareTermsFor(request);
    if (!shareTerms) return of(true);
    return isLeaderShareUnchanged({ id: request.copyFrom ?? '', type }, shareTerms.leaderShare);
  };
  const withShareNotes = (ownSummary: Summary, request: OrderRequest): Summary => {
    const shareTerms = shareTermsFor(request);
    const shareNotes = shareTerms ? leaderShareNotes(shareTerms) : [];
    return { ...ownSummary, notes: [...shareNotes, ...(ownSummary.notes ?? [])] };
  };
  // There is no request yet, but `seed` is enough: the forms of simple bots have no suggested settings that replace the leader's.
  const summary = bot.summary ?? agreementSummary(profitShareOf(seed));
  return {
    ...bot,
    checks: [...(bot.checks ?? []), checkShare],
    summary: summary && ((request, form) => withShareNotes(summary(request, form), request)),
  };
};
