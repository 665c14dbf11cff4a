/*
 * Lays out the profit figures of a wallet for one token in a titled card. It calculates and
 * formats nothing itself: the caller passes finished texts, plus a raw dollar value where a color
 * depends on it. From top to bottom come the optional trader profile, the main results side by
 * side, the smaller rows, and the optional share button.
 */
import Share2 from 'lucide-react-native/icons/share-2';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';

/**
 * One main figure. The raw value and the display text are separate, because the color follows the
 * number while the text may be shortened or localized. For example, a usd of "-12.5" can go with a
 * text of "-$12.50", and both the text and the change are then colored as a loss.
 */
export interface Result {
  /**
   * Also the React key of the figure, so it must be unique among the results.
   */
  title: string;
  /**
   * Explanation handed to the underlined title.
   */
  tip: string;
  /** In US dollars. Only determines the color. */
  usd: string;
  /** The formatted amount. */
  text: string;
  /** The formatted percentage of the cost. */
  change?: string;
}

interface Props {
  title: string;
  /** Profile of the trader, if it isn't the user. */
  header?: ReactNode;
  /**
   * Share the width equally: two entries get a half each, and a third would reduce them to thirds.
   */
  results: readonly Result[];
  /**
   * Titles are the React keys here too, so two rows can't have the same one.
   */
  rows: readonly { title: string; value: string }[];
  /** Without it, there is no share button. */
  onShare?: () => void;
}

/** Profit of a wallet with a token, and the values that it results from. */
export const ProfitCard = ({ title, header, results, rows, onShare }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // Both loops rename the entry's title to name, so that it doesn't shadow the title of the card.
  // A change is left out only if it is undefined, so an empty string would still add a text
  // element.
  return (
    <View style={style.section}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      <View style={style.card}>
        {header}
        <View style={style.halves}>
          {results.map(({ title: name, tip, usd, text, change }) => (
            <View key={name} style={style.half}>
              <DottedUnderlineText value={name} tip={tip} />
              <ColoredProfit value={usd} style={style.result}>
                {text}
              </ColoredProfit>
              {change !== undefined && (
                <ColoredProfit value={usd} style={style.change}>
                  {change}
                </ColoredProfit>
              )}
            </View>
          ))}
        </View>
        <View style={style.rows}>
          {rows.map(({ title: name, value }) => (
            <View key={name} style={style.row}>
              <Text style={style.name}>{name}</Text>
              <Text numberOfLines={1} style={style.value}>
                {value}
              </Text>
            </View>
          ))}
        </View>
        {onShare && (
          <TouchableOpacity onPress={onShare} style={style.share}>
            <Share2 size={16} color={theme.accent} />
            <Text style={style.shareText}>{st('onchain_token_share_holding')}</Text>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

/**
 * Rows start at 40% of the width and grow. Two take 80% and fit on a line with their gap, while
 * three would need 120%, so the third wraps. A single row on the last line grows to the full
 * width.
 */
const styles = createStyles((t) => ({
  section: { gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  card: { gap: 16, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  halves: { flexDirection: 'row', gap: 16 },
  half: { flex: 1, gap: 2 },
  name: { flexShrink: 1, ...font.label, color: t.secondary },
  result: { ...font.title, fontWeight: '600', fontVariant: ['tabular-nums'] },
  change: { ...font.label, fontVariant: ['tabular-nums'] },
  rows: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 8 },
  row: {
    flexGrow: 1,
    flexBasis: '40%',
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: 8,
  },
  value: {
    flexShrink: 1,
    ...font.label,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  share: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: corner.control,
    backgroundColor: t.frame,
  },
  shareText: { ...font.body, fontWeight: '600', color: t.accent },
}));
