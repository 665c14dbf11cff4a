/*
 * Puts the rankings of published bots and the watchlist under one tab bar. The route's parameters
 * choose the first tab and the first filter of the market ranking; after that, the selected tab is
 * local state, so later changes of the parameters don't switch it. The header leads to the
 * community posts and opens the sheet for pasted links.
 */
import Link from 'lucide-react-native/icons/link';
import MessagesSquare from 'lucide-react-native/icons/messages-square';
import { useState } from 'react';
import { View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageHeader } from '@/component/page/PageHeader';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { CopiesRanking } from './CopiesRanking';
import { MarketRanking } from './MarketRanking';
import { useAutoCopyBotFollowParseSheet } from './paste/useAutoCopyBotFollowParseSheet';
import { RobotProfitRankFollow } from './recent/RobotProfitRankFollow';
import { ReturnRanking } from './ReturnRanking';
import { TradeBotRankType } from './routes';

/**
 * These values are compared with the selected tab index, so the titles passed to `SliderTopBar`
 * must stay in the order of the enum's values.
 */
const { RatioRank, MarketRank, HotOrderRank, Watched } = TradeBotRankType;

/** Rankings of published bots: by return, by market and by copies, and the user's watchlist. */
export default function BotRankPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // `params` is the initial filter of the market ranking.
  const { screen = RatioRank, params } = useParams('BotRankPage') ?? {};
  // Opens a sheet in which the user can paste a link to a published bot, to see and copy it.
  const [openPasteSheet] = useAutoCopyBotFollowParseSheet();
  // The values of `TradeBotRankType` are the indexes of the tabs.
  const [tab, setTab] = useState<number>(screen);
  // Only the ranking of the selected tab is mounted. Leaving a tab therefore drops its local
  // state: filters chosen in `MarketRanking` are lost, and it starts from `params` again on
  // return.
  return (
    <View style={style.page}>
      <PageHeader
        title={st('copy_list_title')}
        end={
          <View style={style.tools}>
            <TouchableOpacity
              role="button"
              aria-label={st('rank_paste_title')}
              onPress={openPasteSheet}
              style={style.tool}
            >
              <Link size={20} color={accent} />
            </TouchableOpacity>
            <TouchableOpacity
              role="link"
              aria-label={st('rank_community')}
              onPress={() => navigate('PostsPage')}
              style={style.tool}
            >
              <MessagesSquare size={20} color={accent} />
            </TouchableOpacity>
          </View>
        }
      />
      <SliderTopBar
        items={[
          { title: st('rank_returns') },
          { title: st('rank_markets') },
          { title: st('rank_most_copied') },
          { title: st('rank_watchlist') },
        ]}
        index={tab}
        onSelected={setTab}
        style={style.tabs}
      />
      {tab === RatioRank && <ReturnRanking />}
      {tab === MarketRank && <MarketRanking first={params} />}
      {tab === HotOrderRank && <CopiesRanking />}
      {tab === Watched && <RobotProfitRankFollow />}
    </View>
  );
}

/**
 * The tools are wider and higher than their icons of 20, which makes them easier to press.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  tools: { flexDirection: 'row' },
  tool: { width: 44, height: 48, alignItems: 'center', justifyContent: 'center' },
  tabs: { marginHorizontal: 16, marginBottom: 8 },
}));
