import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isPositive } from '@/bot/isPositive';
import { VButton } from '@/component/button/VButton';

interface Props {
  /** Nothing while it isn't known. */
  available?: string;
  coin: string;
  precision: number;
}

/** What pays for an order whose amount is counted in something else, and the way to get some where there is none. */
export const BalanceLine = ({ available, coin, precision }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  return (
    <>
      <View style={style.line}>
        <Text style={style.note}>{$st('bot_create_available')}</Text>
        <Text style={style.amount}>
          {available === undefined ? `-- ${coin}` : $num(available, { precision, rounding: 'floor', coin })}
        </Text>
      </View>
      {available !== undefined && !isPositive(available) && (
        <VButton text={$st('bot_create_deposit', { coin })} onPress={() => navigate('Deposit')} />
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
  amount: { fontSize: 12, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
}));
