/** The fields by which such a list finds and sorts its orders. */
interface Listed {
  hm_order_id: string;
  status: string;
  create_time: number;
}

export interface Merged<Order> {
  /** The newest first. */
  oldList: readonly Order[];
  order: Order;
  /** The order holds its base fields only: what the list knows already is better. */
  isBaseFieldsOrder?: boolean;
}

/**
 * A list of running orders after one of them has changed: one that has ended leaves, a known one is renewed in its place.
 * `add` finds the place of one that the list lacks.
 */
export const mergeOrder = <Order extends Listed>(
  { oldList, order, isBaseFieldsOrder }: Merged<Order>,
  add: (oldList: readonly Order[], order: Order) => readonly Order[],
): readonly Order[] => {
  const isSame = ({ hm_order_id }: Order) => hm_order_id === order.hm_order_id;
  if (order.status !== 'open') return oldList.filter((known) => !isSame(known));
  if (!oldList.length) return [order];
  if (!oldList.some(isSame)) return add(oldList, order);
  const renew = (known: Order) => (isBaseFieldsOrder ? { ...order, ...known } : { ...known, ...order });
  return oldList.map((known) => (isSame(known) ? renew(known) : known));
};
