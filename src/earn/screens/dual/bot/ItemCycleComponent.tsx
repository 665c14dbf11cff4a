import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Card } from '@/component/layout/Card';
import { ParamsList } from '@/component/row/ParamsList';
import { TradeCycleType } from '@/earn/dual/bot/autoTerms';
import type { DualRound } from '@/earn/dual/bot/rounds';
import { isNumber, shareOf, yearlyPercent } from '@/earn/dual/figures';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { Drawer } from './Drawer';

interface Props {
  round: DualRound;
  /** End of the round, if it is still running. */
  expireTime?: number;
}

/**
 * Card for one round of a bot that makes one dual investment after another. `start` is the trade that invested, `end` the one that
 * paid out; undefined while the round runs.
 */
export const ItemCycleComponent = ({ round: { number, start, end }, expireTime }: Props) => {
  const { st, num, date, amountText, nameOf } = useDualTexts();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // Whether the details are shown. `Drawer` is the button that toggles this.
  const [isOpen, setOpen] = useState(false);
  const hiddenAmountText = (amount: string, coin: string) =>
    isHidden ? HIDDEN_TEXT : amountText(amount, coin);
  const interest = end && isNumber(end.income) ? end.income : undefined;
  // Interest is paid in the coin of the payout, whose amount includes it.
  const interestRatio = end && shareOf(interest, Number(end.amount) - Number(interest));
  const interestText = isHidden
    ? HIDDEN_TEXT
    : num(interest, { precision: 8, sign: 'always', coin: nameOf(end?.coin ?? '') });
  return (
    <Card isFramed style={style.card}>
      <View style={style.head}>
        <Text role="heading" style={style.title}>
          {st('dual_bot_round', { number })}
        </Text>
        <Text style={style.time}>
          {end ? date(end.time) : expireTime && st('dual_bot_round_runs', { date: date(expireTime) })}
        </Text>
      </View>
      <View style={style.row}>
        <Text style={style.amount}>{hiddenAmountText(start.amount, start.coin)}</Text>
        <Text style={style.arrow}>→</Text>
        <Text style={[style.amount, style.end, !end && style.open]}>
          {end ? hiddenAmountText(end.amount, end.coin) : '…'}
        </Text>
      </View>
      {interest !== undefined && (
        <Text style={[style.interest, Number(interest) < 0 && style.loss]}>
          {/* Redeeming before the end can cost more than was earned, so this amount isn't called interest. */}
          {end?.type === TradeCycleType.redeem
            ? interestText
            : st('dual_bot_round_interest', { amount: interestText })}
        </Text>
      )}
      {isOpen && end && (
        <ParamsList
          data={[
            { title: st('dual_settle_began'), value: date(start.time) },
            { title: st('bot_card_yearly'), value: yearlyPercent(interestRatio, start.time, end.time) },
          ]}
        />
      )}
      {end && <Drawer showEnfolder={isOpen} onShowEnfolderChange={setOpen} />}
    </Card>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  time: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  amount: {
    flex: 1,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  end: { textAlign: 'right' },
  open: { color: t.secondary },
  arrow: { ...font.large, color: t.secondary },
  interest: {
    textAlign: 'right',
    ...font.label,
    color: t.increase,
    fontVariant: ['tabular-nums'],
  },
  loss: { color: t.decrease },
}));
