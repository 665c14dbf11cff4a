import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EarnProduct, ProfitDay } from '../../terms';
import { ProfitIssueTimelineView } from './ProfitIssueTimelineView';

interface Props {
  product: EarnProduct;
  day: ProfitDay;
}

/** A day of profits, which unfolds into each of them. The day under way begins unfolded. */
export const ProfitGroupHistoryListItem = ({ product, day }: Props) => {
  const { $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { month_day } = useDateFormatter();
  const [isOpen, setOpen] = useState(() => day.records.some(({ op_type }) => op_type === 'next_profit'));
  const amount = new SafeDecimal(day.amount);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View style={style.day}>
      <TouchableOpacity
        role="button"
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={style.head}
      >
        <Text style={style.date}>{month_day(day.time)}</Text>
        <CurrencyText
          text={$num(amount, { precision: 8, sign: 'always' })}
          currency={SymbolDataProvider.getCoinDisplay(product.coin)}
          textStyle={{ color: amount.isNegative() ? theme.decrease : theme.increase }}
        />
        <Arrow size={16} color={theme.secondary} />
      </TouchableOpacity>
      {isOpen && <ProfitIssueTimelineView product={product} records={day.records} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  day: { paddingHorizontal: 16, borderBottomWidth: 1, borderColor: t.divider },
  head: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 8 },
  date: {
    flex: 1,
    fontSize: 16,
    lineHeight: 20,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
