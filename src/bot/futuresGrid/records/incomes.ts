import { map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { toPage } from '@/bot/detail/records/recordPage';
import { fetchOrderIncomes } from '@/bot/detail/records/recordRequests';
import { useRecords } from '@/bot/detail/records/useRecords';
import { coinName } from '@/market/pair/coinName';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import type { RecordRow, VisibleBot } from './transfers';

/** Funding of a position, or interest of a bot with a loan. */
export interface Income {
  /** Funding is negative if the user has paid. Interest can have either sign, but is always a cost. */
  amount: string;
  coin: string;
  /** Milliseconds. */
  time: number;
}
export const toIncome = ({ amount, interest, coin, timestamp }: Data): Income => ({
  amount: toDecimalText(amount ?? interest),
  coin: toOptionalText(coin) ?? '',
  time: toTimestamp(timestamp),
});

const idOfIncome = ({ time, coin, amount }: Income) => `${time}/${coin}/${amount}`;

/** Funding or interest payments of a bot, in pages. */
export const useFetchOrderIncome = ({
  id,
  orderType,
  isVisible = true,
  incomeTypes,
  trend,
}: VisibleBot & {
  /** The server's types of payments, such as `fundingIncomes`. Undefined requests all types, including interest. */
  incomeTypes?: readonly string[];
  /** Selects one side of a hedge. */
  trend?: string;
}) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['incomes', incomeTypes, trend],
    queryFn: (token) =>
      fetchOrderIncomes(id, orderType, token, incomeTypes, trend).pipe(map(toPage(toIncome))),
    idOf: idOfIncome,
  });

/** Texts for a funding payment. */
export const useFormatFundingRecord = (income: Income): RecordRow => {
  const st = useStr();
  const num = useNum();
  const isIncoming = !income.amount.includes('-');
  return {
    isIncoming,
    title: st(isIncoming ? 'grid_futures_funding_revenue' : 'grid_futures_funding_cost'),
    value: num(income.amount, {
      precision: 8,
      rounding: 'floor',
      sign: 'always',
      pad: true,
      coin: coinName(income.coin),
    }),
    date: income.time,
  };
};

/** Texts for an interest payment. */
export const useFormatFundingLoanRecord = (income: Income): RecordRow => {
  const st = useStr();
  const num = useNum();
  return {
    isIncoming: false,
    title: st('grid_futures_details_loan_fee_history'),
    value: num(income.amount, { precision: 8, pad: false, coin: coinName(income.coin) }),
    date: income.time,
  };
};
