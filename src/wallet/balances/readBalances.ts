import {
  cursor,
  type Data,
  decimalTextField,
  defineRecord,
  type Field,
  flag,
  numberOrUndefined,
  optional,
  optionalNested,
  requireList,
  text,
  textList,
  toDecimalText,
  toEnumValue,
  toOptionalId,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import {
  type BalanceGroup,
  type BalancesCoins,
  type CoinRow,
  type FullBalanceSnapshot,
  type InvestmentRow,
  MainGroupTypeEnum,
  type Prices,
} from './balanceRecords';

/** A number as text, to keep all its decimals; `undefined` if omitted. */
const optionalNumber = optional(decimalTextField());

const readRow = defineRecord({
  coin: text(),
  assets: optionalNumber,
  debts: optionalNumber,
  unrealized_pnl: optionalNumber,
  free: optionalNumber,
  frozen: optionalNumber,
  frozen_by_order: optionalNumber,
  frozen_by_moveout: optionalNumber,
  frozen_by_coinout: optionalNumber,
  frozen_by_risk: optionalNumber,
  investment_token: text(),
  investment_amount: optionalNumber,
  profit: optionalNumber,
  trial_fund: optionalNumber,
});
type NumberField = Exclude<keyof ReturnType<typeof readRow>, 'coin' | 'investment_token'>;

const requiredCoinNumbers: readonly NumberField[] = ['assets', 'debts', 'free', 'frozen'];
const requiredInvestmentNumbers: readonly NumberField[] = ['investment_amount', 'profit'];

/** Numbers that each row of a group must have. If the server omits one, it becomes `NaN`; other numbers stay `undefined`. */
const requiredFields: Partial<Record<string, readonly NumberField[]>> = {
  [MainGroupTypeEnum.spot]: requiredCoinNumbers,
  [MainGroupTypeEnum.snarlow]: requiredCoinNumbers,
  [MainGroupTypeEnum.position]: ['assets', 'unrealized_pnl'],
  [MainGroupTypeEnum.trading_bot]: requiredInvestmentNumbers,
  [MainGroupTypeEnum.copy_trade]: requiredInvestmentNumbers,
  [MainGroupTypeEnum.futures_lite]: requiredInvestmentNumbers,
  [MainGroupTypeEnum.spot_lite]: requiredInvestmentNumbers,
  [MainGroupTypeEnum.lending]: ['investment_amount'],
  [MainGroupTypeEnum.staking]: requiredInvestmentNumbers,
  [MainGroupTypeEnum.shark_fin]: requiredInvestmentNumbers,
};
/**
 * Types of investments with daily earnings: their rows need a profit in every group. Other earn products, such as those in the
 * group `lending`, have none before they end.
 */
const dailyEarnings: ReadonlySet<unknown> = new Set(['staking', 'flexible_deposit', 'fsa']);

/**
 * Parses a row and keeps its other fields. Required numbers that the server omits become `NaN`, so that results calculated from
 * them are unknown, too.
 */
const readNumbers = (data: Data, required: readonly NumberField[]) => {
  const read = readRow(data);
  return {
    ...data,
    ...read,
    ...Object.fromEntries(required.flatMap((name) => (read[name] === undefined ? [[name, Number.NaN]] : []))),
  };
};

export const readCoinRow = (data: Data, required = requiredCoinNumbers): CoinRow => ({
  ...readNumbers(data, required),
  coin: toOptionalText(data.coin) ?? '',
});

const readInvestment = (data: Data, required?: readonly NumberField[]): InvestmentRow => ({
  ...readNumbers(data, dailyEarnings.has(data.hm_order_type) ? requiredInvestmentNumbers : (required ?? [])),
  hm_order_id: toOptionalId(data.hm_order_id),
});

/** Unknown group types are kept, so that their balances are still shown. */
const groupTypeOf = (value: unknown) => {
  const known = toEnumValue(MainGroupTypeEnum, value);
  return known === 'unknown' ? (toOptionalText(value) ?? known) : known;
};

const readGroupSummary = defineRecord({
  title: text(),
  has_more: flag(),
  next_page_token: cursor(),
  count: numberOrUndefined(),
  total_in_usdt: optionalNumber,
  timestamp: optionalNumber,
});

export const readGroup = (response: unknown) => {
  const { type, list } = toRecordOrEmpty(response);
  const groupType = groupTypeOf(type);
  return {
    type: groupType,
    ...readGroupSummary(response),
    list: Array.isArray(list)
      ? toRecordList(list).map((row) =>
          // Only rows of coins have this field. Bots and earn products have an `investment_token`.
          toOptionalText(row.coin)
            ? readCoinRow(row, requiredFields[groupType] ?? [])
            : readInvestment(row, requiredFields[groupType]),
        )
      : undefined,
  } satisfies BalanceGroup;
};

/** Parses a page of a group. Throws if it has no list, which must not look like an empty page. */
export const readGroupPage = (response: unknown) => {
  requireList(response, 'list');
  return readGroup(response);
};

const readPrice = defineRecord({
  full_name: text(),
  price_in_usd: optionalNumber,
  price_in_btc: optionalNumber,
  change_24h_in_usd: optionalNumber,
  change_24h_in_btc: optionalNumber,
});
const prices: Field<Prices> = {
  read: (value) =>
    Object.fromEntries(
      Object.entries(toRecordOrEmpty(value)).map(([coin, price]) => [coin, readPrice(price)]),
    ),
};

const readAccount = defineRecord({
  total_in_usdt: optionalNumber,
  detail: { read: (value) => (Array.isArray(value) ? toRecordList(value).map(readGroup) : undefined) },
});

/** Parses the balances by group. `bot_account` has spot, bots and earn products, `trader_account` futures. */
export const readBalances: (response: unknown) => FullBalanceSnapshot = defineRecord({
  total_in_usdt: optionalNumber,
  total_in_btc: optionalNumber,
  // Not empty if the server couldn't load all accounts.
  circuit_breaker_tag: textList(),
  prices,
  bot_account: optionalNested(readAccount),
  trader_account: optionalNested(readAccount),
});

const readCoinGroup = ({ title, total_in_usdt, list, balances }: Data) => ({
  title: toOptionalText(title),
  total_in_usdt: toDecimalText(total_in_usdt),
  // Servers name the rows `list` or `balances`. They include funds in bots and positions, with debts and unrealized profits.
  list: requireList(list ?? balances).map((row) => readCoinRow(row, ['assets', 'debts', 'unrealized_pnl'])),
});
const readCoinAccount = (account: Data) => ({ detail: requireList(account, 'detail').map(readCoinGroup) });

/** Parses the balances by coin, with one row for each. */
export const readCoins = (response: unknown): BalancesCoins => {
  const account = toRecordOrEmpty(response);
  return {
    prices: prices.read(account.prices),
    bot_account: readCoinAccount(toRecordOrEmpty(account.bot_account)),
    trader_account: account.trader_account
      ? readCoinAccount(toRecordOrEmpty(account.trader_account))
      : undefined,
  };
};
