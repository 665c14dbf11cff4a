/*
 * Displays the fee rate of a grid bot in one of two forms. If the rate is automatic, the row can't
 * be changed: its value only says so, and the explanation contains the rate. Otherwise, the value
 * is the rate itself or a text for a missing one, and pressing it leads to the form for changing
 * it. A rate from `feeRateOf` takes precedence over the queried one of the pair.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { feeRateOf } from '@/bot/change/describe/feeRate';
import { queryFeeRate } from '@/bot/grid/feeRate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { showFeeRate } from '@/bot/screens/change/openers';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ParamsList } from '@/component/row/ParamsList';
import { toast } from '@/component/toast/toast';
import { isVelkor } from '@/market/catalogue/marketSupport';
import { useQuery } from '@/network/query/useQuery';

/** Fee rate of a spot grid's orders. On exchanges other than Velkor, the user sets it, as they don't report it. */
export const FeeRow = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const isAutomatic = isVelkor(bot.exchange);
  // As a hook, the query has to come before the early return below. `enabled` keeps it from
  // loading for bots without a grid and for exchanges where the user sets the rate.
  const { data: pairRate } = useQuery({
    ...queryFeeRate(bot),
    enabled: isAutomatic && gridOf(bot) !== undefined,
  });
  if (!gridOf(bot)) return null;
  // `pairRate` is empty if it is unknown. "0" is a valid rate.
  const rate = feeRateOf(bot) ?? (pairRate || undefined);
  // Compares with `undefined`, as a rate of 0 has to be displayed too. Rates are fractions: 0.001
  // reads as 0.1%.
  const text = rate === undefined ? undefined : num(rate, { style: 'percent', precision: 4 });
  const title = st('trade_exchange_fee');
  if (isAutomatic)
    return (
      <ParamsList
        data={[
          {
            title,
            value: st('profit_adjust_auto_title'),
            explanation: st('change_known_fee_warning', { feeRate: text ?? '--' }),
          },
        ]}
      />
    );
  // The value of an ended bot still reacts to a press, but only with a message that explains why
  // the rate is fixed.
  const change = () =>
    bot.isRunning ? showFeeRate(bot) : toast(st('grid_detail_cannot_modify_fee_rate_closed'));
  const value = (
    <TouchableOpacity role="button" hitSlop={10} onPress={change}>
      <Text style={style.value}>{text ?? st('profit_adjust_not_set')}</Text>
    </TouchableOpacity>
  );
  return <ParamsList data={[{ title, value }]} />;
};

const styles = createStyles((t) => ({
  value: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    textDecorationLine: 'underline',
    fontVariant: ['tabular-nums'],
  },
}));
