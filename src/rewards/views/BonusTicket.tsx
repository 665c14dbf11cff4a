import CircleCheck from 'lucide-react-native/icons/circle-check';
import Gift from 'lucide-react-native/icons/gift';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useCountdown } from '@/futures/trialFund/useCountdown';
import { type Bonus, isBonusUsable } from '@/rewards/bonuses/bonuses';
import { TicketCard } from './TicketCard';

interface Props {
  bonus: Bonus;
  /** The bonus was used or has expired. */
  isPast?: boolean;
  /** Adapts the colors to the background of a sheet. */
  isOnSheet?: boolean;
}

/** A bonus with its amount, purpose and remaining time. */
export const BonusTicket = ({ bonus, isPast = false, isOnSheet }: Props) => {
  const st = useStr();
  const num = useNum();
  const { accent, green } = useTheme();
  const remaining = useCountdown(bonus.expire_time);
  return (
    <TicketCard
      amount={num(bonus.bonus_amount, { precision: 2, of: bonus.bonus_coin })}
      coin={bonus.bonus_coin}
      // A tick if the bonus was collected, a gift before.
      stateIcon={
        !isPast &&
        (isBonusUsable(bonus) ? <CircleCheck size={24} color={green} /> : <Gift size={24} color={accent} />)
      }
      title={bonus.bonus_copywriting}
      note={remaining && !isPast ? st('bonus_time_left', { time: remaining }) : undefined}
      isDimmed={isPast}
      isOnSheet={isOnSheet}
    />
  );
};
