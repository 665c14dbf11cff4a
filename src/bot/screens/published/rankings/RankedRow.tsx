/*
 * Draws one place of a ranking as a pressable card with position, coin icon, title, leader,
 * running time, tags and return. `RankedRow` chooses between two layouts: `ReturnWithChart` stands
 * in a narrow column at the end of the line, or in its large form below the line for a first bot
 * with a gain. Neither component keeps state. The press goes to the caller's `onPress`, so each
 * ranking decides what a row opens.
 */
import { Text, View } from 'react-native';
import { ageText } from '@/base/texts/spanText';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { percentText, toneBySign } from '@/bot/card/figureTexts';
import type { RankedBot } from '@/bot/published/rankings/rankings';
import { ExpertLink } from '@/community/views/ExpertLink';
import { LinkCard, LinkCardName } from '@/component/button/LinkCard';
import { LineChart } from '@/component/drawing/LineChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { pairText } from '@/market/pair/coinName';
import { BotTags } from './BotTags';
import { RankItemIndex } from './RankItemIndex';

interface GainProps {
  /**
   * Limited to the two fields that are read, so a caller doesn't need a complete `RankedBot`.
   */
  bot: Pick<RankedBot, 'gain' | 'curve'>;
  /** For the first place of a ranking. */
  isLarge?: boolean;
}

/** Return of a bot, with a small chart. */
export const ReturnWithChart = ({ bot: { gain, curve }, isLarge = false }: GainProps) => {
  // Updates the formatted texts after a change of language.
  useLocale();
  const style = useStyle(styles);
  const theme = useTheme();
  // The tone comes from the unrounded fraction, while the text needs percent: a `gain` of 0.125
  // goes to `percentText` as 12.5.
  const tone = toneBySign(gain);
  // The chart uses this color for each tone. The figure uses it only for a rise or a fall; with
  // the plain tone it keeps the accent color of its style, while the line is drawn in the
  // secondary color.
  const color = { rise: theme.increase, fall: theme.decrease, plain: theme.secondary }[tone];
  return (
    <View style={isLarge ? style.largeGain : style.gain}>
      <ShrinkingText
        maxFontSizeMultiplier={isLarge ? undefined : 1.2}
        style={[style.figure, isLarge && style.largeFigure, tone !== 'plain' && { color }]}
      >
        {percentText(gain * 100)}
      </ShrinkingText>
      <LineChart values={curve} height={isLarge ? 56 : 24} color={color} />
    </View>
  );
};

interface Props {
  bot: RankedBot;
  /** Position in the ranking, from 0. */
  index: number;
  /** Replaces the running time. */
  text?: string;
  onPress: () => void;
}

/** A ranked bot with its return and running time. */
export const RankedRow = ({ bot, index, text, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Futures have a suffix in `base`, as in "BTC.PERP". The icon needs the coin without it.
  const { name, leader, base, startTime } = bot;
  // An empty `text` is kept, because `??` falls back to the running time only for undefined or
  // null.
  const details = text ?? ageText(startTime);
  // The first bot is highlighted, unless it has made a loss.
  const isFirst = index === 0 && bot.gain > 0;
  // A bot at index 0 with a `gain` of 0 or less is laid out like the rows below it. The two
  // conditions on `isFirst` are opposites, so exactly one `ReturnWithChart` is rendered. When
  // `name` is empty, the pair becomes the title and is left out of the tags, so that it appears
  // only once.
  return (
    <LinkCard onPress={onPress} style={[style.row, isFirst && style.first]}>
      <View style={style.line}>
        <RankItemIndex index={index} />
        <IconCoinMarket target={base.split('.')[0]} size={32} />
        <View style={style.texts}>
          <LinkCardName numberOfLines={1} style={style.name}>
            {name || pairText(bot)}
          </LinkCardName>
          <View style={style.about}>
            {leader !== '' && (
              <ExpertLink bot={bot} text={st('copy_list_by', { name: leader })} textStyle={style.text} />
            )}
            <Text numberOfLines={1} style={style.text}>
              {leader ? `· ${details}` : details}
            </Text>
          </View>
          <View style={style.tags}>
            {name !== '' && <Text style={style.text}>{pairText(bot)}</Text>}
            <BotTags bot={bot} />
          </View>
        </View>
        {!isFirst && <ReturnWithChart bot={bot} />}
      </View>
      {isFirst && <ReturnWithChart bot={bot} isLarge />}
    </LinkCard>
  );
};

/**
 * The fixed width of `gain` keeps the charts of ordinary rows aligned, and `texts` takes the space
 * that is left. `largeFigure` has to follow `figure` in the style array, since its font and left
 * alignment override those of `figure`.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 84, paddingVertical: 12 },
  first: {
    marginVertical: 4,
    padding: 12,
    gap: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.divider,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, gap: 2 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  about: { flexDirection: 'row', gap: 4 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 2 },
  gain: { width: 88, gap: 4 },
  largeGain: { gap: 4 },
  figure: {
    ...font.large,
    fontWeight: '600',
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  largeFigure: { ...font.figure, textAlign: 'left' },
}));
