import { map, reduce } from 'rxjs';
import { pageByPage, toPage } from '@/bot/detail/records/recordPage';
import { fetchOrderIncomes } from '@/bot/detail/records/recordRequests';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';

const marginTransfers = ['transfer_in_margin', 'transfer_out_margin'];

/** Signed amount of a margin transfer: the server sends negative amounts for withdrawals. Other income counts as 0. */
const signedAmountOf = ({ income_type, amount }: Data) =>
  marginTransfers.includes(String(income_type)) ? toNumberOrNaN(amount) : 0;

/**
 * Margin that the user added to the perpetual of an arbitrage, minus withdrawals. The bot's record omits it, its income list has
 * it.
 */
export const addedMargin = ({
  id,
  orderType,
}: Pick<ExchangeOrder, 'id' | 'orderType'>): ServerQuery<number> => {
  const fetchPage = (token?: string) =>
    fetchOrderIncomes(id, orderType, token, marginTransfers).pipe(map(toPage(signedAmountOf)));
  return {
    key: [...botQueryKey, 'addedMargin', orderType, id],
    queryFn: () =>
      pageByPage(fetchPage).pipe(
        reduce((sum, { records }) => SafeDecimal.sum(sum, ...records), new SafeDecimal(0)),
        map((sum) => sum.toNumber()),
      ),
  };
};
