import { useStr } from '@/base/texts/translate';
import { type BookingWithCashback, hasNoCashback, TripCategory } from '@/card/benefitTerms';
import { useCardFigures } from '@/card/useCardFigures';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Categories whose cashback is only calculated after the trip. Until then, its amount is 0 or missing. */
export const FLIGHTS: readonly (TripCategory | undefined)[] = [
  TripCategory.FLIGHT_TICKET,
  TripCategory.INTERNATIONAL_FLIGHT,
  TripCategory.FLIGHT_HOTEL_PACKAGE,
];

/** Cashback of a booking as text. `useTripTexts` adds the status of the booking. */
export const useCashBackAmount = (booking: BookingWithCashback) => {
  const { extra_data, cashback_amount } = booking;
  const st = useStr();
  const { formatSigned } = useCardFigures();
  const cashback = new SafeDecimal(cashback_amount ?? 0);
  // An extra, such as a seat, has no cashback of its own.
  if (hasNoCashback(booking)) return { isPendingFlight: false, amount: '0 USDT' };
  const isFlight = FLIGHTS.includes(extra_data?.biz_category);
  if (isFlight && !cashback.greaterThan(0))
    return { isPendingFlight: true, amount: st('pay_card_trip_order_flight_accounting') };
  // Negative if a booking was cancelled after the payout: the user owes the cashback then. `formatSigned` writes only the given sign.
  return { isPendingFlight: false, amount: formatSigned(cashback.lessThan(0) ? '-' : '', cashback) };
};
