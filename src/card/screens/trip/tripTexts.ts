import type { LucideIcon } from 'lucide-react-native';
import BedDouble from 'lucide-react-native/icons/bed-double';
import Luggage from 'lucide-react-native/icons/luggage';
import Plane from 'lucide-react-native/icons/plane';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { hasNoCashback, type TripCategory, type TripOrder } from '@/card/benefitTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { useCashBackAmount } from './cashback';

const categories: Record<TripCategory, [name: PlainMessageId, icon: LucideIcon]> = {
  HOTEL: ['card_trip_kind_hotel', BedDouble],
  FLIGHT_TICKET: ['card_trip_kind_flight', Plane],
  INTERNATIONAL_FLIGHT: ['card_trip_kind_flight', Plane],
  FLIGHT_HOTEL_PACKAGE: ['card_trip_kind_package', Luggage],
};
const statuses: Record<NonNullable<TripOrder['status']>, PlainMessageId> = {
  PENDING: 'card_trip_booked',
  // Bookings are confirmed after the trip.
  CONFIRMED: 'card_trip_over',
  // The cashback, not the trip.
  PAID: 'card_trip_paid',
  CANCELLED: 'card_trip_cancelled',
};

/** Icon and texts of a flight or hotel that the user has booked with the card, for which they get a cashback. */
export const useTripTexts = (order: TripOrder) => {
  const st = useStr();
  const { amount } = useCashBackAmount(order);
  const { formatSigned } = useCardFigures();
  const { status, extra_data, cashback_amount } = order;
  const cashbackText = () => {
    // Cancelled after the payout: the user owes the cashback.
    if (Number(cashback_amount) < 0) return formatSigned('-', cashback_amount);
    if (status === 'CANCELLED') return st('card_trip_no_cashback');
    if (Number(cashback_amount)) return amount;
    // An extra, such as a seat, never has a cashback: `amount` is "0 USDT".
    if (hasNoCashback(order)) return amount;
    // The cashback is 0 or missing. It is only final after the payout, as the partner calculates it after the trip.
    if (status === 'PAID') return cashback_amount === undefined ? '--' : amount;
    return status ? st('pay_card_trip_order_flight_accounting') : '--';
  };
  const [category, icon] = (extra_data.biz_category && categories[extra_data.biz_category]) ?? [
    undefined,
    Luggage,
  ];
  return {
    icon,
    category: category && st(category),
    status: status ? st(statuses[status]) : '--',
    amount: cashbackText(),
  };
};
