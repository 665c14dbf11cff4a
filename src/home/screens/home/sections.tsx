import type { ComponentType } from 'react';
import { View } from 'react-native';
import { loadTexts } from '@/base/texts/loadTexts';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { lazySection, lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { SkeletonGuide } from '@/home/screens/guide/SkeletonGuide';
import { SkeletonOffer } from '@/home/screens/offers/SkeletonOffer';
import { SkeletonShortcuts } from '@/home/screens/shortcuts/SkeletonShortcuts';
import { createFeedComponent, type FeedComponentProps } from './HomeFeed';

interface HomeUser {
  /** Undefined for guests. */
  userId?: string | undefined;
}

export interface HomeSection {
  key: string;
  /** Loaded from the section's own area, together with its texts. */
  View: ComponentType;
  /** Loads the section in advance. */
  preload?: () => Promise<unknown>;
  /** Users who see the section. Default: all. */
  isFor?: (user: HomeUser) => boolean;
  /** Reloads the section's data on pull-to-refresh. */
  refresh?: () => Promise<unknown>;
  /** Height reserved until the section has loaded; 0 for sections that may be empty. */
  height: number;
}

/** Returns a function that reloads all queries whose key starts with one of `keys`. */
const refreshQueries =
  (...keys: readonly string[]) =>
  async () => {
    const { queries } = await import('@/network/query/queries');
    await Promise.all(keys.map((key) => queries.refresh([key])));
  };

// If the code of a section can't be loaded, `Problem` offers a retry. Sections without it stay empty.
// `loadTexts` names the folder or file whose texts only this section needs. Call it right after the `import` of the section, as
// the build doesn't find it elsewhere.

// Not a `lazySection`, as it has no texts of its own.
const News = lazyView(async () => (await import('@/community/screens/messages/NewsStrip')).default, {
  name: 'home',
  fallback: <View style={{ height: 44 }} />,
});

const Guide = lazySection(
  () => Promise.all([import('@/home/screens/guide/HomeGuide'), loadTexts('home/screens/guide/HomeGuide')]),
  { name: 'home', fallback: <SkeletonGuide /> },
);

const Offers = lazySection(
  () =>
    Promise.all([import('@/home/screens/offers/UserOffers'), loadTexts('home/screens/offers/UserOffers')]),
  { name: 'home', fallback: <SkeletonOffer /> },
);

const Markets = lazySection(
  () => Promise.all([import('@/market/screens/home/HomeMarkets'), loadTexts('market/screens/home')]),
  { name: 'home', fallback: <SkeletonRows />, Problem: LoadErrorButton },
);

const Ranking = lazySection(
  () =>
    Promise.all([
      import('@/bot/screens/published/rankings/recent/HomeRanking'),
      loadTexts('bot/screens/published/rankings/recent'),
    ]),
  { name: 'home', fallback: <SkeletonRows />, Problem: LoadErrorButton },
);

const LockFund = lazySection(
  () =>
    Promise.all([
      import('@/bot/screens/published/lockFund/home/HomeLockFund'),
      loadTexts('bot/screens/published/lockFund/home'),
    ]),
  { name: 'home', Problem: LoadErrorButton },
);

const shortcutsSkeleton = (
  <View style={{ paddingHorizontal: 16 }}>
    <SkeletonShortcuts />
  </View>
);

const GuestShortcuts = lazySection(
  () =>
    Promise.all([
      import('@/home/screens/shortcuts/GuestShortcuts'),
      loadTexts('home/screens/shortcuts/GuestShortcuts'),
    ]),
  { name: 'home', fallback: shortcutsSkeleton, Problem: LoadErrorButton },
);

const NewCoins = lazySection(
  () =>
    Promise.all([
      import('@/market/screens/listing/new/HomeNewCoins'),
      loadTexts('market/screens/listing/new/HomeNewCoins'),
    ]),
  { name: 'home', fallback: <SkeletonRows count={4} />, Problem: LoadErrorButton },
);

// Not a `lazySection`, as the imported file exports a hook instead of a component.
const Feed = lazyView(
  async () => {
    const [{ useHomeFeed }] = await Promise.all([
      import('@/community/screens/feed/useHomeFeed'),
      loadTexts('community/screens/feed'),
    ]);
    return createFeedComponent(useHomeFeed);
  },
  { name: 'home', fallback: <SkeletonRows />, Problem: LoadErrorButton },
);

/** Sections of the home page below its top, in this order. */
export const homeSections: readonly HomeSection[] = [
  // Signed-in users have their shortcuts at the page's top.
  { key: 'shortcuts', ...GuestShortcuts, isFor: ({ userId }) => userId === undefined, height: 148 },
  {
    key: 'news',
    ...News,
    isFor: ({ userId }) => userId !== undefined,
    refresh: refreshQueries('messages'),
    height: 0,
  },
  {
    key: 'guide',
    ...Guide,
    isFor: ({ userId }) => userId === undefined,
    // The guide's texts and rates.
    refresh: refreshQueries('configuration file', 'earnProducts'),
    height: 338,
  },
  {
    key: 'offers',
    ...Offers,
    isFor: ({ userId }) => userId !== undefined,
    // For newcomers, this section shows the guide.
    refresh: refreshQueries('offers', 'configuration file', 'earnProducts'),
    height: 0,
  },
  {
    key: 'markets',
    ...Markets,
    refresh: async () => (await import('@/market/ticker/dayLines')).refreshDayLines(),
    height: 380,
  },
  {
    key: 'new coins',
    ...NewCoins,
    refresh: async () => (await import('@/market/listing/pendingPairs')).refreshPendingPairs(),
    height: 284,
  },
  {
    key: 'ranking',
    ...Ranking,
    refresh: async () => (await import('@/bot/published/rankings/recentRanking')).refreshRankings(),
    height: 468,
  },
  {
    key: 'lockFund',
    ...LockFund,
    refresh: async () => (await import('@/bot/published/lockFund/lockFunds')).refreshLockFunds(),
    height: 608,
  },
];

/** Endless feed below the sections. */
export const homeFeed: { View: ComponentType<FeedComponentProps> } = { View: Feed.View };
