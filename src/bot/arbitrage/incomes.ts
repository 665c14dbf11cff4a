import { map } from 'rxjs';
import { toPage } from '@/bot/detail/records/recordPage';
import { fetchOrderIncomes, fundingIncomes } from '@/bot/detail/records/recordRequests';
import { useRecords } from '@/bot/detail/records/useRecords';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toOptionalText, toTimestamp } from '@/network/answer/fields';

// Incomes and costs of a futures-spot arbitrage (FSA). Most of them are funding payments, three times a day.

export interface FSAIncome {
  incomeId: string;
  income_type: string;
  /** Seconds. */
  timestamp: number;
  coin: string;
  /** Negative for costs, empty while unknown. */
  amount: string;
  /** Shared by all incomes from one change of the position; empty for others, such as funding. */
  external_id: string;
}

const toIncome = (record: Data): FSAIncome => {
  const [income_type, timestamp] = [
    toOptionalText(record.income_type) ?? '',
    toTimestamp(record.timestamp) / 1000,
  ];
  return {
    incomeId:
      toOptionalText(record.income_id) ?? `${income_type}/${timestamp}/${toOptionalText(record.coin)}`,
    income_type,
    timestamp,
    coin: toOptionalText(record.coin) ?? '',
    amount: toOptionalText(record.amount) ?? '',
    external_id: toOptionalText(record.external_id) ?? '',
  };
};

const idOfIncome = ({ incomeId }: FSAIncome) => incomeId;

export const useFSAIncomes = ({ id, orderType }: ExchangeOrder, isVisible: boolean) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['arbitrageIncomes'],
    queryFn: (token) =>
      // For a reverse arbitrage, only funding is listed.
      fetchOrderIncomes(id, orderType, token, orderType === 'reverse_fsa' ? fundingIncomes : undefined).pipe(
        map(toPage(toIncome)),
      ),
    idOf: idOfIncome,
  });

/** Without `funding_fee_blank`, which marks a time at which no funding was paid. */
const fundingKinds: ReadonlySet<string> = new Set(['funding_fee', 'funding_fee_expect']);
export const isFunding = ({ income_type }: FSAIncome): boolean => fundingKinds.has(income_type);

/** Time of the latest change of the investment, in seconds. 0 without one. */
export const lastInvestmentChange = (incomes: readonly FSAIncome[]): number =>
  incomes.find(({ income_type }) => income_type === 'add_position' || income_type === 'reduce_position')
    ?.timestamp ?? 0;
