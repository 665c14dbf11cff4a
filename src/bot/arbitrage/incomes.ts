import { map } from 'rxjs';
import { toPage } from '@/bot/detail/records/recordPage';
import { fetchOrderIncomes, fundingIncomes } from '@/bot/detail/records/recordRequests';
import { useRecords } from '@/bot/detail/records/useRecords';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Incomes and costs of a futures-spot arbitrage (FSA). Most of them are funding payments, three times a day.

/** Funding is paid at 00:00, 08:00 and 16:00 UTC. All times here are in seconds. */
const fundingPeriod = 28_800;
/** Seconds by which a payment can be early or late. */
const tolerance = 3000;

export interface FSAIncome {
  incomeId: string;
  income_type: string;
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

/** Seconds. If funding is due right now, returns that time. */
export const nextFundingTime = (seconds: number): number =>
  Math.ceil(seconds / fundingPeriod) * fundingPeriod;

interface ExpectedFunding {
  /** Price of the perpetual. */
  price: Numeric;
  /** Size of the short position in base coins, without a sign. */
  position: Numeric;
  coin: string;
  /** Funding rate as a fraction. */
  rate?: Numeric;
  isCoinMargined: boolean;
  /** Needed for coin-margined perpetuals only. */
  openPrice?: Numeric;
}

/** Next funding payment at the current rate; short positions receive positive rates. Empty while a value is missing. */
const expectedAmount = ({ price, position, rate, isCoinMargined, openPrice }: ExpectedFunding): string => {
  if (rate === undefined || !new SafeDecimal(price).greaterThan(0)) return '';
  const size = new SafeDecimal(position);
  if (!isCoinMargined) return size.times(price).times(rate).toDecimalPlaces(6).toFixed();
  // The position's size in dollars was fixed at the opening price. Its funding is paid in coins at the current price.
  return openPrice ? size.times(openPrice).div(price).times(rate).toDecimalPlaces(8).toFixed() : '';
};

/** Creates an entry that the server doesn't send. */
const createIncome = (income_type: string, timestamp: number, coin: string, amount: string): FSAIncome => ({
  incomeId: `${income_type}/${timestamp}`,
  income_type,
  timestamp,
  coin,
  amount,
  external_id: '',
});

/** The next funding payment at the current rate. `seconds`: the current time. */
export const getFundingFeeRateExpect = (expected: ExpectedFunding, seconds: number): FSAIncome =>
  createIncome('funding_fee_expect', nextFundingTime(seconds), expected.coin, expectedAmount(expected));

/** Without `funding_fee_blank`, which marks a time at which no funding was paid. */
const fundingKinds: ReadonlySet<string> = new Set(['funding_fee', 'funding_fee_expect']);
export const isFunding = ({ income_type }: FSAIncome): boolean => fundingKinds.has(income_type);

/** Latest first. At the same time, the longer type name: `funding_fee_expect` before `funding_fee`. */
const byTime = (a: FSAIncome, b: FSAIncome) =>
  b.timestamp - a.timestamp || b.income_type.length - a.income_type.length;

/** Adds an entry for each time without a funding payment, so that the history has no gaps. Input and result: latest first. */
export const formatterFSAIncomesTimestamp = (incomes: readonly FSAIncome[]): readonly FSAIncome[] => {
  const funding = incomes.filter(isFunding).map(({ timestamp }) => timestamp);
  const [first, last] = [incomes[0], incomes.at(-1)];
  if (!first || !last || funding[0] === undefined) return incomes;
  const blanks: FSAIncome[] = [];
  for (let time = funding[0]; time > last.timestamp; time -= fundingPeriod)
    if (!funding.some((paymentTime) => Math.abs(paymentTime - time) < tolerance))
      blanks.push(createIncome('funding_fee_blank', time, first.coin, '0'));
  return [...incomes, ...blanks].toSorted(byTime);
};

/** Time of the latest change of the investment, in seconds. 0 without one. */
export const lastInvestmentChange = (incomes: readonly FSAIncome[]): number =>
  incomes.find(({ income_type }) => income_type === 'add_position' || income_type === 'reduce_position')
    ?.timestamp ?? 0;

/** Types of incomes that belong to a reduction or closing, by the type of its main entry. */
const settlements: Partial<Record<string, readonly string[]>> = {
  reduce_position: ['reduce_position', 'reduce_position_fee'],
  // The trading fee of a closing is called `reduce_position_fee`, too.
  close_position: ['close_position', 'reduce_position_fee', 'deduct_strategy_fee', 'deduct_insurance_fee'],
};

/** Incomes of one change, which are shown together. */
export interface FSAIncomeGroup {
  /** Type of the reduction or closing, such as `reduce_position`. Undefined for all other incomes. */
  settlement?: string;
  incomes: readonly FSAIncome[];
}

/** Trading fees can be paid in two coins, one per market. */
const isTradingFee = ({ income_type }: FSAIncome) =>
  income_type === 'add_position_fee' || income_type === 'reduce_position_fee';

/** Groups the incomes of a reduction or closing, and the trading fees of one change. Each other income is a group of its own. */
export const groupIncomes = (incomes: readonly FSAIncome[]): FSAIncomeGroup[] => {
  /** Type of the main entry, such as `reduce_position`, by the `external_id` of the change. */
  const settlementTypes = new Map<string, string>();
  for (const { external_id, income_type } of incomes)
    if (external_id && settlements[income_type]) settlementTypes.set(external_id, income_type);
  const groups = new Map<string, FSAIncomeGroup>();
  for (const income of incomes) {
    const settlement = settlementTypes.get(income.external_id);
    const isPartOfSettlement =
      settlement !== undefined && settlements[settlement]?.includes(income.income_type);
    const isGroupedFee = income.external_id !== '' && isTradingFee(income);
    const separateKey = isGroupedFee ? `${income.external_id}/${income.income_type}` : `/${income.incomeId}`;
    const key = isPartOfSettlement ? income.external_id : separateKey;
    const previous = groups.get(key)?.incomes ?? [];
    // The change itself comes before its fees.
    const merged = income.income_type === settlement ? [income, ...previous] : [...previous, income];
    groups.set(key, { settlement: isPartOfSettlement ? settlement : undefined, incomes: merged });
  }
  return [...groups.values()];
};
