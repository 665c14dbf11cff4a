/*
 * Lists up to three recent trade pairs that have a profit, with the time and the amount of each.
 * The pairs are requested once the tab is visible, then filtered and cut to three, so open trades
 * don't use up places in the list. A link to all trades follows unless the leader of a published
 * bot hides the settings.
 */
import { Text, View } from 'react-native';
import { ebArbitrageAgoSecondDisplay } from '@/base/texts/agoTexts';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { idOfPair, tradePairs } from '@/bot/detail/records/tradePairs';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import { ProfitAmount } from '@/bot/screens/detail/records/ProfitAmount';
import { LinkRow } from '@/component/row/LinkRow';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';

/**
 * The sheet's module is imported when the user presses the link, not together with this list.
 */
const showAll = (bot: TabProps['bot']) => openLazySheet(() => import('./AllTrades'), { bot });

/** Profits of a grid's latest trade pairs. */
export const LatestProfits = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const dates = useDateFormatter();
  // `isPublished` is part of the key, so results for the same id are kept apart for published and
  // other bots.
  const { data } = useQuery({
    key: [...recordsKeyOf(bot.id), bot.isPublished, 'latestProfits'],
    queryFn: () => tradePairs(bot),
    enabled: isVisible,
  });
  // Trades that aren't closed yet have a profit of 0.
  const closedPairs = (data?.records ?? []).filter(({ profit }) => Number(profit) !== 0).slice(0, 3);
  // Also leaves out the heading while nothing is loaded, after a failed first request and when no
  // pair is closed yet.
  if (!closedPairs.length) return null;
  // The complete list of trades would reveal the settings, which the leader hides.
  const canShowAll = !bot.isPublished || !areSettingsHidden(bot);
  // A pair is dated by its later side. A missing buy or sell counts as 0, so the time of the other
  // side wins.
  return (
    <View>
      <Text role="heading" style={style.title}>
        {st('lock_fund_latest')}
      </Text>
      {closedPairs.map((pair) => (
        <View key={idOfPair(pair)} style={style.row}>
          <Text style={style.time}>
            {ebArbitrageAgoSecondDisplay(
              Math.max(pair.buy?.time ?? 0, pair.sell?.time ?? 0),
              textByDynamicId,
              dates,
            )}
          </Text>
          <ProfitAmount amount={pair.profit} coin={bot.quote} />
        </View>
      ))}
      {canShowAll && <LinkRow text={st('copy_bot_mine_view_all')} onPress={() => showAll(bot)} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  title: { marginBottom: 4, ...font.large, fontWeight: '600', color: t.accent },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 16, paddingVertical: 6 },
  time: { ...font.body, color: t.accentSub, fontVariant: ['tabular-nums'] },
}));
