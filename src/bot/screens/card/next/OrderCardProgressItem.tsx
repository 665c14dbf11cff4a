import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { NextEvent } from '@/bot/card/BotPresentation';
import { useServerTime } from '@/component/hooks/timing';
import { FractionBar } from '@/component/progress/FractionBar';
import { second } from '@/network/clock/spans';
import { useCoinBalance } from '@/wallet/balances/balanceHooks';
import { progressAt } from './progress';

interface Props {
  next: NextEvent;
  /** The card is on the bot's detail page. Only there, the item requests the balance, and warns if it is too low. */
  isAlone?: boolean;
}

/** Countdown to the next purchase of a bot. Separate, so that only this renders every second. */
export const OrderCardProgressItem = ({ next, isAlone = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { velkor } = useTheme();
  const isActive = usePageActive();
  const time = useServerTime(isActive ? second : undefined);
  // `progress` is a fraction, `left` the remaining milliseconds.
  const { progress, left } = progressAt(next, time);
  const title = next.title ?? st('bot_card_next');
  const { fromBalance } = next;
  const checksBalance = isAlone && fromBalance !== undefined;
  const balance = useCoinBalance(fromBalance?.coin, checksBalance);
  const isBalanceTooLow = checksBalance && balance !== undefined && balance.available < fromBalance.amount;
  return (
    <View style={style.item}>
      <Text style={style.header}>{title}</Text>
      <Text style={style.text}>{next.textFor(left)}</Text>
      {isBalanceTooLow && <Text style={style.warning}>{st('trade_error_insufficient_balance')}</Text>}
      <FractionBar share={progress} label={title} color={velkor} />
    </View>
  );
};

const styles = createStyles((t) => ({
  item: { gap: 4 },
  header: { ...font.label, color: t.secondary },
  text: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  warning: { ...font.label, color: t.colorWarning },
}));
