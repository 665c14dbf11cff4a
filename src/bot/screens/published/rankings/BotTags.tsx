import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { publishedTypeName } from '@/bot/published/publishedBot';
import type { RankedBot } from '@/bot/published/rankings/rankings';
import { TagView } from '@/component/text/TagView';
import { TrendTagView } from './TrendTagView';

const sides: Partial<Record<string, string>> = { P: 'L', M: 'S' };

/** Converts the server's leverage of leveraged tokens: "3P" becomes "3L" (long), "3M" becomes "3S" (short). */
export const convertLeverageToLS = (label: string): string =>
  label.replace(/(?<=\d)[PM]$/, (side) => sides[side] ?? side);

/** Kind of a bot; for futures bots, side and leverage. */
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
      {leverage !== undefined && (
        <TagView>{/^[\d.]+$/.test(leverage) ? `${leverage}x` : convertLeverageToLS(leverage)}</TagView>
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  tags: { flexDirection: 'row', gap: 4 },
  only: { alignSelf: 'flex-start' },
}));
