import { map, reduce } from 'rxjs';
import { pageByPage, toPage } from '@/bot/detail/records/recordPage';
import { fetchOrderIncomes } from '@/bot/detail/records/recordRequests';
import { botQuestions } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';

const moves = ['transfer_in_margin', 'transfer_out_margin'];

/** What was taken out has a minus. */
const movedBy = ({ income_type, amount }: Data) =>
  moves.includes(String(income_type)) ? toNumberOrNaN(amount) : 0;

/**
 * What its user has added under the perpetual of an arbitrage, less what was taken out again. Its own record doesn't tell that:
 * the list of its money does.
 */
export const addedMargin = ({ id, orderType }: Pick<ExchangeOrder, 'id' | 'orderType'>): Question<number> => {
  const ask = (token?: string) => fetchOrderIncomes(id, orderType, token, moves).pipe(map(toPage(movedBy)));
  return {
    key: [...botQuestions, 'addedMargin', orderType, id],
    ask: () =>
      pageByPage(ask).pipe(
        reduce((sum, { records }) => SafeDecimal.sum(sum, ...records), new SafeDecimal(0)),
        map((sum) => sum.toNumber()),
      ),
  };
};
