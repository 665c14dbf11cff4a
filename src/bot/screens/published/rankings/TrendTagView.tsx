import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TagView } from '@/component/text/TagView';

/** Alpha as hex digits, for a background in the colour of its text. */
const backgroundAlpha = '14';

/** Side of a futures bot. Renders nothing for unknown values. */
export const TrendTagView = ({ trend }: { trend?: string }) => {
  const st = useStr();
  const { increase, decrease, accent, isDark } = useTheme();
  if (trend === 'long')
    return (
      <TagView style={{ color: increase, backgroundColor: increase + backgroundAlpha }}>
        {st('trade_trend_long')}
      </TagView>
    );
  if (trend === 'short')
    return (
      <TagView style={{ color: decrease, backgroundColor: decrease + backgroundAlpha }}>
        {st('trade_trend_short')}
      </TagView>
    );
  if (trend !== 'no_trend') return null;
  const backgroundColor = isDark ? 'rgba(255, 255, 255, 0.3)' : 'rgba(41, 44, 51, 0.1)';
  return <TagView style={{ color: accent, backgroundColor }}>{st('trade_trend_null')}</TagView>;
};
