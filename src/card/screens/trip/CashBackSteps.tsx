/*
 * Turns the status and dates of a trip order into the steps for `StepProgress` and the number of
 * those done. A cancelled order has a list of its own, and the payout is left out if
 * `hasNoCashback` is true for the order.
 */
import { memo } from 'react';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { hasNoCashback, type TripOrder } from '@/card/benefitTerms';
import { StepProgress } from '@/card/views/StepProgress';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** Number of completed steps; the next one is highlighted. A trip is CONFIRMED when it is over. */
const completedSteps = { PENDING: 1, CONFIRMED: 2, PAID: 3, CANCELLED: 1 };

/** Steps from the booking of a trip to the payout of its cashback. */
export const CashBackSteps = memo(({ order }: { order: TripOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const { status, create_at, finish_at, cashback_at } = order;
  const booked = { key: 'booked', title: st('card_trip_booked'), text: year_day(create_at) };
  const cancelled = { key: 'cancelled', title: st('card_trip_cancelled') };
  // Until there is a `finish_at`, a general text takes the place of the date.
  const completed = {
    key: 'over',
    title: st('card_trip_over'),
    text: finish_at ? year_day(finish_at) : st('card_trip_over_text'),
  };
  // The link to the rates is part of this step whether or not a payout date is known.
  const paid = {
    key: 'paid',
    title: st('card_trip_paid'),
    text: cashback_at ? year_day(cashback_at) : undefined,
    children: (
      <TouchableOpacity
        role="link"
        hitSlop={12}
        onPress={() => navigate('PayCardJointlyTripRates')}
        style={style.link}
      >
        <Text style={style.linkText}>{st('card_trip_more')}</Text>
      </TouchableOpacity>
    ),
  };
  // An order without a status counts as just booked. CONFIRMED gives 2, which leaves the payout as
  // the next step, or none if the order has no cashback. CANCELLED gives 1 of 2, so the
  // cancellation is the highlighted step.
  return (
    <StepProgress
      done={status ? completedSteps[status] : 1}
      steps={
        status === 'CANCELLED'
          ? [booked, cancelled]
          : [booked, completed, ...(hasNoCashback(order) ? [] : [paid])]
      }
    />
  );
});
CashBackSteps.displayName = 'CashBackSteps';

const styles = createStyles((t) => ({
  link: { alignSelf: 'flex-start' },
  linkText: { ...font.label, textDecorationLine: 'underline', color: t.accentSub },
}));
