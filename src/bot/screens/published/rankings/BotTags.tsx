import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { publishedTypeName } from '@/bot/published/publishedBot';
import type { RankedBot } from '@/bot/published/rankings/rankings';
import { TagView } from '@/component/text/TagView';
import { TrendTagView } from './TrendTagView';

const sides: Partial<Record<string, string>> = { P: 'L', M: 'S' };

/**
 * Leveraged tokens are coins with a built-in leverage. The server calls it "3P" or "3M" (plus, minus), users see "3L" or "3S"
 * (long, short).
 */
export const convertLeverageToLS = (label: string): string =>
  label.replace(/(?<=\d)[PM]$/, (side) => sides[side] ?? side);

/** The server's leverage is a number such as "5", or the label of a leveraged token. */
const leverageText = (leverage: string) =>
  /^[\d.]+$/.test(leverage) ? `${leverage}x` : convertLeverageToLS(leverage);

/** Tags of a bot in a ranking: its side (long or short) and leverage, or its type if it has no side. */
export const BotTags = ({
  bot: { type, trend, leverage },
}: {
  bot: Pick<RankedBot, 'type' | 'trend' | 'leverage'>;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  if (!trend) return <TagView style={style.only}>{st(publishedTypeName(type))}</TagView>;
  return (
    <View style={style.tags}>
      <TrendTagView trend={trend} />
      {leverage !== undefined && <TagView>{leverageText(leverage)}</TagView>}
    </View>
  );
};

const styles = createStyles(() => ({
  tags: { flexDirection: 'row', gap: 4 },
  only: { alignSelf: 'flex-start' },
}));
