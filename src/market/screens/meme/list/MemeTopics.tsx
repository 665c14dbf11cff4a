/*
 * Draws a horizontally scrolling row of topic buttons. The selection is held by the parent:
 * `chosen` comes in, a tap reports the new choice through `onChoose`, and the next render shows
 * it. Names come from `topics` and figures from `useMemeTopicStats`, joined by the topic's key, so
 * a button can appear before its figures are known.
 */
import { ScrollView, Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { type MemeTopic, useMemeTopicStats } from '@/market/meme/useMemeTopics';
import { changeColor } from '@/market/views/pair/changeColor';

interface Props {
  topics: readonly MemeTopic[];
  /** The selected topic. Undefined if all coins are shown. */
  chosen?: string;
  /**
   * Called with undefined when the chosen topic is tapped again, so the receiver can store the
   * argument as it is.
   */
  onChoose: (topic?: string) => void;
  /** Updates the price changes every few seconds. */
  isActive: boolean;
}

/**
 * Buttons that filter coins by topic, with the topic's average price change and how many of its coins rose and fell. A second tap
 * removes the filter.
 */
export const MemeTopics = ({ topics, chosen, onChoose, isActive }: Props) => {
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  // Fetched for all topics at once, since a hook can't be called inside the `map` below.
  const priceChanges = useMemeTopicStats(topics, isActive);
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={style.row}>
      {topics.map(({ key, title }) => {
        // Without figures for a topic, all three values are undefined: the button shows "--" and
        // leaves out the counts. An average of 0 is a known figure and is shown with its counts.
        const { average: change, risen, fallen } = priceChanges.get(key) ?? {};
        const isSelected = key === chosen;
        return (
          <TouchableOpacity
            key={key}
            aria-pressed={isSelected}
            onPress={() => onChoose(isSelected ? undefined : key)}
            style={[style.topic, isSelected && style.chosen]}
          >
            <Text maxFontSizeMultiplier={1.3} style={style.title}>
              {title}
            </Text>
            <Text maxFontSizeMultiplier={1.3} style={[style.change, { color: changeColor(change, theme) }]}>
              {change === undefined
                ? '--'
                : num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' })}
              {change !== undefined && (
                <Text style={style.counts}>
                  {'  '}
                  <Text style={style.risen}>{`↑${num(risen)}`}</Text>
                  <Text style={style.fallen}>{` ↓${num(fallen)}`}</Text>
                </Text>
              )}
            </Text>
          </TouchableOpacity>
        );
      })}
    </ScrollView>
  );
};

/**
 * The border is there for unselected topics too, in the colour of the fill. Selecting a topic
 * changes only its colour, so the button keeps its size.
 */
const styles = createStyles((t) => ({
  row: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  topic: {
    minHeight: 52,
    minWidth: 96,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: 12,
    borderRadius: corner.card,
    borderWidth: 1,
    borderColor: t.fill,
    backgroundColor: t.fill,
  },
  chosen: { borderColor: t.accent },
  title: { ...font.label, color: t.accent },
  counts: { fontSize: 11 },
  risen: { color: t.increase },
  fallen: { color: t.decrease },
  change: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
