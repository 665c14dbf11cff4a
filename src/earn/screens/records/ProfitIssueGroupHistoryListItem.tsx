import Clock from 'lucide-react-native/icons/clock';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useInterval } from '@/component/hooks/timing';
import { ForwardArrow } from '@/component/icon/arrows';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { countdownText } from '@/market/views/countdownText';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ProfitDay } from '../../terms';
import type { Subject } from '../product/ProductFace';

/** When the next profit comes, and how long that is. */
const NextProfit = ({ time }: { time: number }) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { hour_minute } = useDateFormatter();
  const [left, setLeft] = useState(() => time - now());
  useInterval(() => setLeft(time - now()), 1000);
  return (
    <View style={style.line}>
      <Clock size={12} color={secondary} />
      <Text style={[style.quiet, style.words]}>{$st('earn_records_next', { time: hour_minute(time) })}</Text>
      <Text style={style.quiet}>{countdownText(left)}</Text>
    </View>
  );
};

interface Props {
  subject: Subject;
  coin: string;
  day: ProfitDay;
}

/** A day of profits. A press tells them hour by hour. */
export const ProfitIssueGroupHistoryListItem = ({ subject, coin, day }: Props) => {
  const { $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { month_day } = useDateFormatter();
  const amount = new SafeDecimal(day.amount);
  const next = day.records.find(({ op_type }) => op_type === 'next_profit');
  return (
    <TouchableOpacity
      role="button"
      onPress={() => navigate('FMProfitRecordDetailPage', { ...subject, timestamp: day.time })}
      style={style.day}
    >
      <View style={style.line}>
        <Text style={[style.date, style.words]}>{month_day(day.time)}</Text>
        <CurrencyText
          text={$num(amount, { precision: 8, sign: 'always' })}
          currency={SymbolDataProvider.getCoinDisplay(coin)}
          textStyle={{ color: amount.isNegative() ? theme.decrease : theme.increase }}
        />
        <ForwardArrow size={16} color={theme.secondary} />
      </View>
      {next && <NextProfit time={next.time} />}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  day: {
    minHeight: 56,
    justifyContent: 'center',
    gap: 8,
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flex: 1 },
  date: { fontSize: 16, lineHeight: 20, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  quiet: { fontSize: 12, lineHeight: 16, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
