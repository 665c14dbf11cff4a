/** Fields that identify and sort an order. */
interface ListedOrder {
  hm_order_id: string;
  status: string;
  create_time: number;
}

export interface Merged<Order> {
  /** Newest first. */
  oldList: readonly Order[];
  order: Order;
  /** `order` is a partial record: it only adds fields that the known order lacks, and replaces none. */
  isBaseFieldsOrder?: boolean;
}

/**
 * Merges a changed order into a list of open orders: removes it if it has ended, updates it in place if it is known, and
 * otherwise calls `add` to insert it.
 */
export const mergeOrder = <Order extends ListedOrder>(
  { oldList, order, isBaseFieldsOrder }: Merged<Order>,
  add: (oldList: readonly Order[], order: Order) => readonly Order[],
): readonly Order[] => {
  const isSame = ({ hm_order_id }: Order) => hm_order_id === order.hm_order_id;
  if (order.status !== 'open') return oldList.filter((known) => !isSame(known));
  if (!oldList.length) return [order];
  if (!oldList.some(isSame)) return add(oldList, order);
  const update = (known: Order) => (isBaseFieldsOrder ? { ...order, ...known } : { ...known, ...order });
  return oldList.map((known) => (isSame(known) ? update(known) : known));
};
