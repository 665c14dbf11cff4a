/*
 * Lays out one bot as a row: coin icon, name with terms, a small chart and the total profit, with
 * an optional tip below. The bot comes in as a prop, and everything except the charts is derived
 * from it during rendering. The charts get just its id, or id and type, and the chart and profit
 * columns are left out if the bot has nothing to show there.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { Tip } from '@/bot/card/BotPresentation';
import { catalogueNameOf } from '@/bot/card/catalogueName';
import { tagsOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botCoinOf, botNameOf } from '@/bot/views/botName';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { CardProfitChart, hasProfitChart } from './CardProfitChart';
import { ListRangeChart, listRangeOf } from './ListRangeChart';

/** Price range or profit chart. */
const RowChart = ({ bot }: { bot: ExchangeOrder }) => {
  const style = useStyle(styles);
  // A price range takes precedence: the profit chart is drawn only for bots without one.
  const hasRange = listRangeOf(bot) !== undefined;
  // Returning null, rather than an empty view, gives the 56 wide column and its gap to the name.
  if (!hasRange && !hasProfitChart(bot)) return null;
  return (
    <View aria-hidden style={style.chart}>
      {hasRange ? (
        <ListRangeChart id={bot.id} isSmall />
      ) : (
        <CardProfitChart id={bot.id} orderType={bot.orderType} />
      )}
    </View>
  );
};

/**
 * Shared by the dot's width and the negative margin of `terms`, which must match. With 10, each
 * wrapped line starts at -10, so its first dot lies between -10 and 0, where `overflow: 'hidden'`
 * of `texts` hides it. Dots between terms on the same line stay visible.
 */
const dotWidth = 10;

interface Props {
  bot: ExchangeOrder;
  /** The most important tip. */
  tip?: Tip;
}

/** Compact row of a bot with name, chart and profit. */
export const BotRow = ({ bot, tip }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error, colorWarning, secondary } = useTheme();
  // All tags form a single term: "A" and "B" become "A B", after one dot. Without tags the joined
  // text is empty, and `filter(Boolean)` drops it, so that no dot stands alone.
  const tags = tagsOf(bot).map(({ text }) => text);
  // Total profit. `since` is set if it covers only a part of the bot's running time.
  const { value, unit = '', percent, since, tone = 'plain' } = totalFigure(bot) ?? {};
  // A bot without a total figure has an undefined `value`, which removes the whole profit column.
  // The defaults for `unit` and `tone` matter only if there is a value.
  return (
    <View style={style.row}>
      <IconCoinMarket target={botCoinOf(bot)} size={32} isLeverage={bot.isLeverage} />
      <View style={style.lines}>
        <View style={style.columns}>
          <View style={style.texts}>
            <Text numberOfLines={1} style={style.name}>
              {botNameOf(bot)}
            </Text>
            <View style={style.terms}>
              {[st(catalogueNameOf(bot)), tags.join(' ')].filter(Boolean).map((term) => (
                <View key={term} style={style.term}>
                  <Text aria-hidden style={[style.small, style.dot]}>
                    ·
                  </Text>
                  <Text numberOfLines={1} style={[style.small, style.shrinking]}>
                    {term}
                  </Text>
                </View>
              ))}
            </View>
          </View>
          <RowChart bot={bot} />
          {value !== undefined && (
            <View style={style.profit}>
              <Text numberOfLines={1} style={[style.figure, style[tone]]}>
                {value}
                <Text style={style.unit}>{` ${unit}`}</Text>
              </Text>
              <Text style={[style.small, style[tone]]}>{percent}</Text>
              {since !== undefined && <Text style={style.small}>{since}</Text>}
            </View>
          )}
        </View>
        {tip && (
          <Text
            numberOfLines={1}
            style={[
              style.small,
              { color: { danger: error, warning: colorWarning, hint: secondary }[tip.level] },
            ]}
          >
            {tip.text}
          </Text>
        )}
      </View>
    </View>
  );
};

/**
 * When space is short, the name and terms give way, as only `texts` can shrink. In columns 300
 * wide, the profit takes at least 108, the chart 56 and the two gaps 16, which leaves at most 120
 * for the texts. The keys `rise`, `fall` and `plain` must stay equal to the values of `tone`,
 * which indexes these styles.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8, paddingVertical: 4 },
  lines: { flex: 1, gap: 2 },
  columns: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, minWidth: 0, alignItems: 'flex-start', overflow: 'hidden' },
  // The leading dot of each line is cut off by the parent.
  terms: { flexDirection: 'row', flexWrap: 'wrap', marginStart: -dotWidth },
  term: { flexDirection: 'row', maxWidth: '100%' },
  dot: { width: dotWidth, textAlign: 'center' },
  shrinking: { flexShrink: 1 },
  chart: { width: 56 },
  // Long amounts get the space they need: a truncated amount would be misleading.
  profit: { minWidth: '36%', flexShrink: 0, alignItems: 'flex-end' },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  figure: { ...font.large, fontWeight: '600', fontVariant: ['tabular-nums'] },
  unit: { fontSize: 11, fontWeight: '400', color: t.secondary },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  // Selected by `tone`.
  rise: { color: t.increase },
  fall: { color: t.decrease },
  plain: { color: t.accent },
}));
