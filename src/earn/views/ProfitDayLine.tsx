import type { ComponentType } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { CurrencyText } from '@/component/text/CurrencyText';
import type { ProfitDay } from '@/earn/records/earnRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

interface Props {
  day: ProfitDay;
  coin: string;
  /** Icon that shows what a tap does. */
  Arrow: ComponentType<{ size: number; color: string }>;
}

/** A day and its profit, which is masked while the user hides amounts. The caller handles taps. */
export const ProfitDayLine = ({ day, coin, Arrow }: Props) => {
  const num = useNum();
  const { hide } = useAmountFormatters();
  const style = useStyle(styles);
  const theme = useTheme();
  const { month_day } = useDateFormatter();
  const amount = new SafeDecimal(day.amount);
  return (
    <View style={style.line}>
      <View style={style.when}>
        <Text style={style.date}>{month_day(day.time)}</Text>
      </View>
      <CurrencyText
        text={hide(num(amount, { ...balanceFormat(amount, coin), pad: true, sign: 'always' }))}
        currency={SymbolDataProvider.getCoinDisplay(coin)}
        textStyle={{ color: amount.isNegative() ? theme.decrease : theme.increase }}
      />
      <Arrow size={16} color={theme.secondary} />
    </View>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  // Without this, dates that contain only digits would be aligned to the wrong side in Arabic.
  when: { flex: 1, alignItems: 'flex-start' },
  date: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
