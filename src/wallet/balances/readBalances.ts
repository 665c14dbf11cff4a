import { figureOf } from '@/trade_api/orders/fields';
import {
  type BalanceGroup,
  type BalancesCoins,
  type FullBalanceSnapshot,
  MainGroupTypeEnum,
} from './balanceRecords';

const coinFigures = ['assets', 'debts', 'free', 'frozen'] as const;
const investmentFigures = ['investment_amount', 'profit'] as const;

/** What each row of a group must tell. Rows of the other groups are handed on as they came. */
const figuresIn: Partial<Record<MainGroupTypeEnum, readonly string[]>> = {
  [MainGroupTypeEnum.spot]: coinFigures,
  [MainGroupTypeEnum.snarlow]: coinFigures,
  [MainGroupTypeEnum.trading_bot]: investmentFigures,
  [MainGroupTypeEnum.copy_trade]: investmentFigures,
  [MainGroupTypeEnum.futures_lite]: investmentFigures,
  [MainGroupTypeEnum.spot_lite]: investmentFigures,
  [MainGroupTypeEnum.lending]: ['investment_amount'],
  [MainGroupTypeEnum.staking]: investmentFigures,
  [MainGroupTypeEnum.shark_fin]: investmentFigures,
};

/** A row with all its figures: one that was left out isn't 0, and neither is what follows from it. */
export const withFigures = <Row extends object>(row: Row, names: readonly string[] = coinFigures): Row => {
  const told = new Map<string, unknown>(Object.entries(row));
  const missing = names.filter((name) => Number.isNaN(figureOf(told.get(name))));
  return missing.length ? { ...row, ...Object.fromEntries(missing.map((name) => [name, Number.NaN])) } : row;
};

/** These earn day by day. Other earn products tell no profit before their end. */
const earningDaily: ReadonlySet<unknown> = new Set(['staking', 'flexible_deposit', 'fsa']);

export const readGroup = <Group extends BalanceGroup>(group: Group): Group => {
  const names = figuresIn[group.type];
  if (!names || !group.list) return group;
  const namesOf = (row: object) =>
    'hm_order_type' in row && earningDaily.has(row.hm_order_type) ? investmentFigures : names;
  return { ...group, list: group.list.filter(Boolean).map((row) => withFigures(row, namesOf(row))) };
};

export const readBalances = (snapshot: FullBalanceSnapshot): FullBalanceSnapshot => {
  const { bot_account } = snapshot;
  return bot_account?.detail
    ? { ...snapshot, bot_account: { ...bot_account, detail: bot_account.detail.map(readGroup) } }
    : snapshot;
};

type Account = BalancesCoins['bot_account'];
const readAccount = (account: Account): Account => ({
  ...account,
  detail: account?.detail?.map(({ list, balances, ...group }) => {
    const rows = (list ?? balances)?.map((row) => withFigures(row, ['assets']));
    return { ...group, list: rows };
  }),
});

export const readCoins = ({ bot_account, trader_account, ...coins }: BalancesCoins): BalancesCoins => ({
  ...coins,
  bot_account: readAccount(bot_account),
  trader_account: readAccount(trader_account),
});
