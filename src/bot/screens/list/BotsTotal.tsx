/*
 * Fetches the sum of the user's bots and shows its value, with the profit and the rate of return
 * beside it. The query repeats while the page is active, and the texts are derived anew from its
 * latest answer at each render. Until there is an answer, the profit is left out.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botsTotal } from '@/bot/list/botsTotal';
import { VolatileText } from '@/component/text/VolatileText';
import { returnFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Total value and profit of all running bots. */
export const BotsTotal = () => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { valueText } = useAmountFormatters();
  // Polls every 15 seconds, but only on an active page, so that a hidden one causes no requests.
  const { data } = useQuery({ ...botsTotal(useLocale()), enabled: usePageActive(), refetchInterval: 15_000 });
  const { value, invested, profit } = data ?? {};
  // The profit as a share of the invested money: 50 on 1000 gives 0.05. Nothing invested, or an
  // unknown amount, gives no rate, which also avoids dividing by 0. The text below then consists
  // of the profit alone.
  const returnRate = Number(invested) > 0 && profit ? new SafeDecimal(profit).div(invested ?? 0) : undefined;
  const returnText = returnRate && num(returnRate, returnFormat);
  return (
    <View style={style.total}>
      <Text role="heading" style={style.title}>
        {st('bot_list_total')}
      </Text>
      <View style={style.row}>
        <Text style={style.value}>{valueText(value)}</Text>
        {profit !== undefined && (
          <VolatileText value={profit} style={style.gain}>
            {[valueText(profit, { sign: 'always' }), returnText].filter(Boolean).join('  ')}
          </VolatileText>
        )}
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  total: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 4 },
  row: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', flexWrap: 'wrap' },
  title: { ...font.label, color: t.secondary },
  value: { ...font.figure, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  gain: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
}));
