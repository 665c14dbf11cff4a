import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';

/** A colour at this strength leaves the same one readable above it. */
const faint = '14';

/** Which way a futures bot bets; nothing for any other word. */
export const TrendTagView = ({ trend }: { trend?: string }) => {
  const st = useStr();
  const { increase, decrease, accent, isDark } = useTheme();
  if (trend === 'long')
    return (
      <TagView style={{ color: increase, backgroundColor: increase + faint }}>
        {st('trade_trend_long')}
      </TagView>
    );
  if (trend === 'short')
    return (
      <TagView style={{ color: decrease, backgroundColor: decrease + faint }}>
        {st('trade_trend_short')}
      </TagView>
    );
  if (trend !== 'no_trend') return null;
  const backgroundColor = isDark ? 'rgba(255, 255, 255, 0.3)' : 'rgba(41, 44, 51, 0.1)';
  return <TagView style={{ color: accent, backgroundColor }}>{st('trade_trend_null')}</TagView>;
};
