/*
 * Draws a bot and its recent return as two touch targets side by side: the larger one opens the
 * bot through `openRecentBot`, and the star changes the watchlist through `WatchStar`. Rankings
 * and the watchlist share this row, and `isRanked` switches between the position at the start and
 * the period below the return. `isHomePage` has no visible effect and is handed to both targets
 * for their reports.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { percentText, toneBySign } from '@/bot/card/figureTexts';
import { periodNameOf, type RecentBot } from '@/bot/published/rankings/recentRanking';
import { BotTags } from '@/bot/screens/published/rankings/BotTags';
import { RankItemIndex } from '@/bot/screens/published/rankings/RankItemIndex';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { TagView } from '@/component/text/TagView';
import { pairText } from '@/market/pair/coinName';
import { openRecentBot } from './openRecentBot';
import { WatchStar } from './WatchStar';

interface Props {
  item: RecentBot;
  /** Position in the list, from 0. */
  index: number;
  /** Rankings show positions. The watchlist shows the period of the return instead, as it contains bots of both periods. */
  isRanked?: boolean;
  /** Only for analytics. */
  isHomePage?: boolean;
}

/** Recent return of a bot, with a star to add it to the watchlist. */
export const RankingBotRow = ({ item: bot, index, isRanked = false, isHomePage = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // `isClosed` only adds a tag here. The row can still be pressed, and `openRecentBot` answers
  // with a toast instead of opening the bot.
  const { base, gain, period, isClosed } = bot;
  // The star is a sibling of the link and not its child, so a tap on it doesn't open the bot as
  // well.
  return (
    <View style={style.row}>
      <TouchableOpacity
        role="link"
        onPress={() => void openRecentBot({ bot, index, isHomePage })}
        style={style.bot}
      >
        {isRanked && <RankItemIndex index={index} />}
        <IconCoinMarket
          // The base of futures pairs is written like "BTC.PERP".
          target={base.split('.')[0]}
          size={32}
        />
        <View style={style.texts}>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={style.name}>
            {pairText(bot)}
          </Text>
          <View style={style.tags}>
            <BotTags bot={bot} />
            {isClosed && <TagView>{st('bot_card_ended')}</TagView>}
          </View>
        </View>
        <View style={style.gain}>
          <Text maxFontSizeMultiplier={1.2} style={[style.figure, style[toneBySign(gain)]]}>
            {percentText(gain * 100)}
          </Text>
          {!isRanked && <Text style={style.period}>{st(periodNameOf(period))}</Text>}
        </View>
      </TouchableOpacity>
      <WatchStar bot={bot} isHomePage={isHomePage} />
    </View>
  );
};

/**
 * A minimum, so a row can grow with its content. `HomeRanking` multiplies it by the number of rows
 * to reserve space while loading, so a row that needs more height makes that list grow once the
 * bots arrive.
 */
export const rowHeight = 64;

/**
 * `rise`, `fall` and `plain` are looked up with the result of `toneBySign`, so their names must
 * stay equal to its values. The tone is taken from the fraction and the text from the percentage:
 * a `gain` of 0.05 is passed to `percentText` as 5.
 */
const styles = createStyles((t) => ({
  row: { minHeight: rowHeight, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  bot: { flex: 1, minHeight: rowHeight, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, gap: 2 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  tags: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4 },
  gain: { alignItems: 'flex-end' },
  figure: { ...font.large, fontWeight: '600', fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
  period: { ...font.label, color: t.secondary },
}));
