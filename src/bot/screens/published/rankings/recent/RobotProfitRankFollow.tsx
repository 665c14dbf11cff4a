/*
 * Shows the watched bots of a signed-in user with tabs for the markets, or a prompt to sign in for
 * guests. The outer component checks the account, so the watchlist hook only runs once `Watchlist`
 * is mounted for a user. In there, the selected tab picks the market for the hook, and the
 * resulting list feeds both the rows and the button that clears them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { clearWatchlist, recentBotKey, useRotaFollowClose } from '@/bot/published/rankings/watchlist';
import { AlertOb } from '@/component/alert/AlertOb';
import { LinkButton } from '@/component/form/LinkButton';
import { PagedList } from '@/component/list/PagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { RankingBotRow } from './RankingBotRow';

/** In the order of the tabs, the first of which shows all markets. */
const markets = [undefined, 'spot', 'futures'] as const;

const Watchlist = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Tab 0 selects undefined, which sets no market, and tab 2 selects 'futures'. A new tab needs an
  // entry at the same place in `markets` and in the items of the tab bar.
  const [marketIndex, setMarketIndex] = useState(0);
  // The watched bots of the selected market.
  const list = useRotaFollowClose(markets[marketIndex]);
  // Only removes the displayed bots, not those of other markets.
  const clear = (bots: NonNullable<typeof list.listData>) =>
    AlertOb({ content: st('rank_watch_clear'), okText: st('input_clear') }).subscribe((isConfirmed) => {
      // `bots` is the list from the moment of the tap, so exactly those bots are removed, even if
      // the list changes while the alert is open.
      if (isConfirmed) void clearWatchlist(bots);
    });
  // The rows get neither `isRanked` nor `isHomePage`: they show the period of the return instead
  // of a position, and report that they are outside the home page. The clear button is hidden
  // while loading and for an empty list.
  return (
    <PagedList
      list={list}
      keyExtractor={recentBotKey}
      renderItem={({ item, index }) => <RankingBotRow item={item} index={index} />}
      header={
        <View style={style.head}>
          <SliderTopBar
            items={[
              { title: st('trade_bot_grid_all') },
              { title: st('word_spot') },
              { title: st('word_futures') },
            ]}
            index={marketIndex}
            onSelected={setMarketIndex}
            style={style.markets}
          />
          {list.listData && list.listData.length > 0 && (
            <LinkButton text={st('input_clear')} onPress={() => clear(list.listData ?? [])} />
          )}
        </View>
      }
      emptyState={st('copy_list_none')}
    />
  );
};

/** Watched bots with their recent returns. */
export const RobotProfitRankFollow = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Signing out unmounts `Watchlist` and with it the selected tab, so all markets are shown after
  // the next sign-in.
  const isSignedIn = useAccountInfoUserId() !== undefined;
  if (isSignedIn) return <Watchlist />;
  return (
    <EmptyComponent
      drawing="sheet"
      text={st('rank_watching_guest')}
      buttonText={st('word_sign_in')}
      onPress={() => GotoSignInOrSignUpPage()}
      style={style.guest}
    />
  );
};

/**
 * `markets` takes the width beside the clear button, or the full width while that button is
 * hidden.
 */
const styles = createStyles(() => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 16, minHeight: 44, marginHorizontal: 16 },
  markets: { flex: 1 },
  guest: { paddingVertical: 64, paddingHorizontal: 16 },
}));
