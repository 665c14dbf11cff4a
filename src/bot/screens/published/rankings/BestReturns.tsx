/*
 * Shows the top of the return ranking for one market as a short list with a link to the full
 * ranking. It loads the ranking without a filter and picks the market's bots from the result, so
 * their order is that of the ranking.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { boundsOf, noFilter } from '@/bot/published/rankings/rankFilter';
import { useRatioRankData } from '@/bot/published/rankings/rankings';
import { openWithSameSettings } from './openRankedBot';
import { RankedRow } from './RankedRow';
import { RankMoreView } from './RankMoreView';
import { TradeBotRankType } from './routes';

const maxRows = 3;

/** First spot or futures bots of the return ranking, for other pages. Renders nothing while loading, or if there are none. */
export const BestReturns = ({ market }: { market: 'spot' | 'futures' }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { listData = [] } = useRatioRankData(boundsOf(noFilter));
  // Bots without a leverage count as spot. For `futures`, a leverage of "5" compares false with
  // false and is kept, while undefined compares true with false and is dropped.
  const bots = listData.filter(({ leverage }) => (leverage === undefined) === (market === 'spot'));
  if (!bots.length) return null;
  return (
    <View>
      <Text role="heading" style={style.heading}>
        {st('rank_returns')}
      </Text>
      {bots.slice(0, maxRows).map((bot, index) => (
        <RankedRow key={bot.id} bot={bot} index={index} onPress={() => openWithSameSettings(bot)} />
      ))}
      <RankMoreView screen={TradeBotRankType.RatioRank} />
    </View>
  );
};

const styles = createStyles((t) => ({
  heading: { marginBottom: 4, ...font.label, color: t.secondary },
}));
