/*
 * Shows a short list of bots under tabs, one for each period and one more for the watchlist of a
 * signed-in user. `HomeRanking` keeps the selected tab and renders either `PeriodRanking` or
 * `Watched`. Both pass the data, error and retry function of their hook to `RobotProfitRanking`,
 * which displays the matching state. The section title opens the full ranking page on the screen
 * that belongs to the visible tab.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useLoadingTrace } from '@/base/activity/useLoadingTrace';
import { PerfReportKey } from '@/base/report/PerfReportKey';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  Order_Limit as rowCount,
  periodNameOf,
  type RankPeriod,
  type RecentBot,
  useRobotProfitRankHome,
} from '@/bot/published/rankings/recentRanking';
import { recentBotKey, useRotaFollowClose as useWatchlist } from '@/bot/published/rankings/watchlist';
import { TradeBotRankType } from '@/bot/screens/published/rankings/routes';
import { SectionTitle } from '@/component/layout/SectionTitle';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { StableRows } from '@/component/list/StableRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { RankingBotRow, rowHeight } from './RankingBotRow';

interface ListProps {
  /** Undefined while loading. */
  data?: readonly RecentBot[];
  /**
   * Can be set together with `data`. Bots that are already loaded then stay visible, and the error
   * isn't shown.
   */
  error: unknown;
  onRetry: () => void;
  emptyText: string;
  /** Shows the rank of each bot. */
  isRanked?: boolean;
}

/** First bots of a list. The height stays the same while loading. */
const RobotProfitRanking = ({ data, error, onRetry, emptyText, isRanked }: ListProps) => {
  const style = useStyle(styles);
  // The four conditions exclude each other, so exactly one state is rendered. An empty list with
  // an error offers a retry instead of `emptyText`, which appears only if there is no error.
  return (
    <View style={style.rows}>
      {!data && !error && <SkeletonRows />}
      {!data?.length && Boolean(error) && <InlineRetry error={error} onRetry={onRetry} style={style.empty} />}
      {data?.length === 0 && !error && (
        <EmptyComponent drawing="sheet" text={emptyText} style={style.empty} />
      )}
      {data && data.length > 0 && (
        <StableRows>
          {data.slice(0, rowCount).map((bot, index) => (
            <RankingBotRow key={recentBotKey(bot)} item={bot} index={index} isRanked={isRanked} isHomePage />
          ))}
        </StableRows>
      )}
    </View>
  );
};

const PeriodRanking = ({ period }: { period: RankPeriod }) => {
  const st = useStr();
  const { data, error, refetch } = useRobotProfitRankHome(period);
  // Counts as loading only while there is neither data nor an error, so a refetch behind visible
  // rows doesn't.
  useLoadingTrace(PerfReportKey.HOME_PROFIT_RANKING_LOADING, !data && !error);
  return (
    <RobotProfitRanking
      isRanked
      data={data}
      error={error}
      onRetry={() => void refetch()}
      emptyText={st('copy_list_none')}
    />
  );
};

/** The user's watchlist. */
const Watched = () => {
  const st = useStr();
  // `isRanked` is left out below, so these rows show the period of each return instead of a
  // position.
  const { listData, error, refresh } = useWatchlist();
  return (
    <RobotProfitRanking
      data={listData}
      error={error}
      onRetry={refresh}
      emptyText={st('rank_watching_none')}
    />
  );
};

/**
 * The order is that of the first tabs. An index past the end, here 2, gives undefined and stands
 * for the watchlist.
 */
const periods = ['ROTA_RANK_24H', 'ROTA_RANK_7D'] as const;

/** Ranking of published bots by recent returns, for the home page. */
export default function HomeRanking() {
  const st = useStr();
  const style = useStyle(styles);
  const isSignedIn = useAccountInfoUserId() !== undefined;
  const [selectedIndex, setSelectedIndex] = useState(0);
  // Guests have no watchlist: signing out on that tab selects the first ranking.
  const isTabAvailable = isSignedIn || periods[selectedIndex] !== undefined;
  // Derived without changing the state: a guest with a `selectedIndex` of 2 sees tab 0, and the
  // watchlist is visible again after signing in, unless another tab was tapped in between.
  const visibleIndex = isTabAvailable ? selectedIndex : 0;
  // Undefined for the last tab, the watchlist.
  const period = periods[visibleIndex];
  const screen = period ? TradeBotRankType.RatioRank : TradeBotRankType.Watched;
  // The watchlist has to stay last, so that the indexes of the other tabs match those of
  // `periods`.
  const tabs = [
    ...periods.map((name) => ({ title: st(periodNameOf(name)) })),
    ...(isSignedIn ? [{ title: st('rank_watchlist') }] : []),
  ];
  // The `key` mounts `PeriodRanking` anew for each period, so no component state is carried over
  // from the previous tab.
  return (
    <View>
      <SectionTitle title={st('home_ranking_title')} onPress={() => navigate('BotRankPage', { screen })} />
      <SliderTopBar items={tabs} index={visibleIndex} onSelected={setSelectedIndex} style={style.tabs} />
      {period ? <PeriodRanking key={period} period={period} /> : <Watched />}
    </View>
  );
}

/**
 * `rows` reserves the height of a full list, so content below doesn't move when the skeleton is
 * replaced or a list has fewer bots.
 */
const styles = createStyles(() => ({
  tabs: { marginHorizontal: 16, marginBottom: 4 },
  rows: { minHeight: rowCount * rowHeight },
  empty: { paddingVertical: 64, paddingHorizontal: 16 },
}));
