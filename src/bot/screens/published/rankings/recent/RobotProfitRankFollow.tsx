import { useState } from 'react';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { keyOfRecent, useRotaFollowClose } from '@/bot/published/rankings/watchlist';
import { PagedList } from '@/component/list/PagedList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { RankingBotRow } from './RankingBotRow';

const markets = [undefined, 'spot', 'futures'] as const;

const Watchlist = () => {
  const st = useStr();
  const style = useStyle(styles);
  const [place, setPlace] = useState(0);
  return (
    <PagedList
      list={useRotaFollowClose(markets[place])}
      keyExtractor={keyOfRecent}
      renderItem={({ item, index }) => <RankingBotRow item={item} index={index} />}
      header={
        <SliderTopBar
          items={[
            { title: st('trade_bot_grid_all') },
            { title: st('word_spot') },
            { title: st('word_futures') },
          ]}
          index={place}
          onSelected={setPlace}
          style={style.markets}
        />
      }
      none={st('rank_watching_none')}
    />
  );
};

/** The bots that the user keeps in sight, with what they have gained lately. */
export const RobotProfitRankFollow = () => {
  const st = useStr();
  const style = useStyle(styles);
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

const styles = createStyles(() => ({
  markets: { marginHorizontal: 16, marginVertical: 4 },
  guest: { paddingVertical: 64, paddingHorizontal: 16 },
}));
