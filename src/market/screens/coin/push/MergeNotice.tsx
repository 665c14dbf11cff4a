import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useDateFormatter } from '@/network/date/DateFormatter';
import type { MergeInfo } from './mergeInfo';

/** Explains a jump of the price after a coin was merged or split. Renders nothing if the notification contains no merge. */
export const MergeNotice = ({ mergeInfo }: { mergeInfo: MergeInfo }) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { year_minute } = useDateFormatter();
  const { merge_time, multiplier, symbol } = mergeInfo;
  if (!(merge_time > 0) || !(multiplier > 0)) return null;
  // `symbol` is the pair, such as "BTC_USDT".
  const [coin = ''] = symbol.split('_');
  return (
    <View role="status" style={style.notice}>
      <Text style={style.text}>
        {st('coin_market_merge', { coin, time: year_minute(merge_time), multiplier: num(multiplier) })}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  notice: {
    marginHorizontal: 16,
    marginTop: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.notice,
  },
  text: { ...font.label, color: t.accent },
}));
