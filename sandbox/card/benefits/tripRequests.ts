// Simulates the card issuers' endpoints for trips.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { formatMoney } from '../../exchange/money';
import type { RequestContext } from '../../exchange/services/authenticatedRoute';
import { cardCoin } from '../cards/cards';
import { recordPage } from '../recordPage';
import { tripsOf } from './trips';

/** Record of a booked trip, for which card users get cashback. `kind` is one of `tripKinds`, such as "HOTEL". */
const toWire = ({
  id,
  kind,
  title,
  amount,
  status,
  createTime,
  finishTime,
  cashback,
}: ReturnType<typeof tripsOf>[number]) => ({
  order_id: id,
  status,
  title,
  order_amount: formatMoney(amount),
  order_currency: cardCoin,
  create_at: createTime,
  ...(finishTime && { finish_at: finishTime }),
  ...(cashback && { cashback_at: cashback.time, cashback_amount: formatMoney(cashback.amount) }),
  extra_data: { biz_category: kind },
});

export const listTrips = ({ world, userId, query }: RequestContext) =>
  recordPage(tripsOf(world, userId), query, toWire);

export const readTrip = ({ world, userId, query }: RequestContext) => {
  const trip = tripsOf(world, userId).find(({ id }) => id === query.order_id);
  if (!trip) throw new RejectedRequestError(-1, 'unknown order');
  return toWire(trip);
};
