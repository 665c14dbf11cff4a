import {
  count,
  cursor,
  type Data,
  dataOf,
  defineRecord,
  type Field,
  figureText,
  flag,
  idOf,
  optional,
  optionalPart,
  recordsOf,
  requireList,
  text,
  textList,
  textOf,
  toDecimalText,
  toEnumValue,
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

/** A figure with all its decimals; nothing where it wasn't told. */
const told = optional(figureText());

const readRow = defineRecord({
  coin: text(),
  assets: told,
  debts: told,
  unrealized_pnl: told,
  free: told,
  frozen: told,
  frozen_by_order: told,
  frozen_by_moveout: told,
  frozen_by_coinout: told,
  frozen_by_risk: told,
  investment_token: text(),
  investment_amount: told,
  profit: told,
  trial_fund: told,
});
type FigureName = Exclude<keyof ReturnType<typeof readRow>, 'coin' | 'investment_token'>;

const coinFigures: readonly FigureName[] = ['assets', 'debts', 'free', 'frozen'];
const investmentFigures: readonly FigureName[] = ['investment_amount', 'profit'];

/** What each row of a group must tell. */
const figuresIn: Partial<Record<string, readonly FigureName[]>> = {
  [MainGroupTypeEnum.spot]: coinFigures,
  [MainGroupTypeEnum.snarlow]: coinFigures,
  [MainGroupTypeEnum.position]: ['assets', 'unrealized_pnl'],
  [MainGroupTypeEnum.trading_bot]: investmentFigures,
  [MainGroupTypeEnum.copy_trade]: investmentFigures,
  [MainGroupTypeEnum.futures_lite]: investmentFigures,
  [MainGroupTypeEnum.spot_lite]: investmentFigures,
  [MainGroupTypeEnum.lending]: ['investment_amount'],
  [MainGroupTypeEnum.staking]: investmentFigures,
  [MainGroupTypeEnum.shark_fin]: investmentFigures,
};
/** These earn day by day. Other earn products tell no profit before their end. */
const earningDaily: ReadonlySet<unknown> = new Set(['staking', 'flexible_deposit', 'fsa']);

/** Without what the server left out: it isn't 0, and neither is what follows from a figure that each such row has. */
const toldIn = (data: Data, promised: readonly FigureName[]) => {
  const read = readRow(data);
  return {
    ...data,
    ...read,
    ...Object.fromEntries(promised.flatMap((name) => (read[name] === undefined ? [[name, Number.NaN]] : []))),
  };
};

export const readCoinRow = (data: Data, promised = coinFigures): CoinRow => ({
  ...toldIn(data, promised),
  coin: textOf(data.coin) ?? '',
});

const readInvestment = (data: Data, promised?: readonly FigureName[]): InvestmentRow => ({
  ...toldIn(data, earningDaily.has(data.hm_order_type) ? investmentFigures : (promised ?? [])),
  hm_order_id: idOf(data.hm_order_id),
});

/** A name that the app doesn't know stays as it is: what lies in that group is shown all the same. */
const groupKind = (value: unknown) => {
  const known = toEnumValue(MainGroupTypeEnum, value);
  return known === 'unknown' ? (textOf(value) ?? known) : known;
};

const readAboutGroup = defineRecord({
  title: text(),
  has_more: flag(),
  next_page_token: cursor(),
  count: count(),
  total_in_usdt: told,
  timestamp: told,
});

export const readGroup = (answer: unknown) => {
  const { type, list } = dataOf(answer);
  const kind = groupKind(type);
  return {
    type: kind,
    ...readAboutGroup(answer),
    list: Array.isArray(list)
      ? recordsOf(list).map((row) =>
          textOf(row.coin) ? readCoinRow(row, figuresIn[kind] ?? []) : readInvestment(row, figuresIn[kind]),
        )
      : undefined,
  } satisfies BalanceGroup;
};

/** A page of a group. */
export const readGroupPage = (answer: unknown) => {
  requireList(answer, 'list');
  return readGroup(answer);
};

const readPrice = defineRecord({
  full_name: text(),
  price_in_usd: told,
  price_in_btc: told,
  change_24h_in_usd: told,
  change_24h_in_btc: told,
});
const prices: Field<Prices> = {
  read: (value) =>
    Object.fromEntries(Object.entries(dataOf(value)).map(([coin, price]) => [coin, readPrice(price)])),
};

const readAccount = defineRecord({
  total_in_usdt: told,
  detail: { read: (value) => (Array.isArray(value) ? recordsOf(value).map(readGroup) : undefined) },
});

export const readBalances: (answer: unknown) => FullBalanceSnapshot = defineRecord({
  total_in_usdt: told,
  total_in_btc: told,
  circuit_breaker_tag: textList(),
  prices,
  bot_account: optionalPart(readAccount),
  trader_account: optionalPart(readAccount),
});

const readCoinGroup = ({ title, total_in_usdt, list, balances }: Data) => ({
  title: textOf(title),
  total_in_usdt: toDecimalText(total_in_usdt),
  // What works in bots and positions is counted in: each row tells what that owes, and what it would bring.
  list: requireList(list ?? balances).map((row) => readCoinRow(row, ['assets', 'debts', 'unrealized_pnl'])),
});
const readCoinAccount = (account: Data) => ({ detail: requireList(account, 'detail').map(readCoinGroup) });

export const readCoins = (answer: unknown): BalancesCoins => {
  const account = dataOf(answer);
  return {
    prices: prices.read(account.prices),
    bot_account: readCoinAccount(dataOf(account.bot_account)),
    trader_account: account.trader_account ? readCoinAccount(dataOf(account.trader_account)) : undefined,
  };
};
