import { forkJoin, map, type Observable } from 'rxjs';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { toNumberOrNaN, toNumberOrZero } from '@/network/answer/fields';
import { roundUpToCents } from '@/network/number/roundUpToCents';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import {
  type BalanceGroup,
  cardGroups,
  type FullBalanceSnapshot,
  hasMoreSpotRows,
  isBotAccountMissing,
  MainGroupTypeEnum,
  spotGroups,
} from '@/wallet/balances/balanceRecords';
import { loadBalances } from '@/wallet/balances/loadBalances';
import { spotRowsOf } from '@/wallet/balances/spotRows';
import { loadOutstandingMoney, type OutstandingMoney } from './outstandingMoney';

// Before users can close their account, they have to take their money out. This finds the money that is left.

/** Kinds of balances. */
export const MyWalletBalanceTypeName = stringEnum(
  'all',
  'spot',
  'future',
  // Payment cards.
  'fund',
  // The on-chain wallet, which the exchange's balances don't include.
  'onchain',
  // All other groups, such as earn products and bots.
  'financialAccount',
  // Not used at present.
  'tradeAccount',
);
export type MyWalletBalanceTypeName = keyof typeof MyWalletBalanceTypeName;

export interface OpenBalance extends Omit<OutstandingMoney, 'kind'> {
  kind: Exclude<MyWalletBalanceTypeName, 'all'> | OutstandingMoney['kind'];
  /** Name on the assets page. */
  title?: string;
  /** A coin without a price. It may have no market and no open chain, so the user can give it up. */
  isUnpriced?: boolean;
}

const kindOf = (type: string): OpenBalance['kind'] => {
  if (spotGroups.includes(type)) return 'spot';
  if (type === MainGroupTypeEnum.position) return 'future';
  return cardGroups.has(type) ? 'fund' : 'financialAccount';
};

const unknownBalanceError = () => new Error('The open balances of the account could not be loaded');

/** The group's balance as one entry, or an empty list if the group is empty. The value is `NaN` if it is unknown. */
const balancesOf = ({ type, title, list = [], total_in_usdt }: BalanceGroup): OpenBalance[] => {
  const kind = kindOf(type);
  const total = toNumberOrNaN(total_in_usdt);
  const balanceWorth = (value: OpenBalance['value']) => ({ kind, title, value, coin: 'USDT' });
  // Rows without `coin` are investments, which always count as money.
  const rowsWithMoney = list.filter(({ coin, assets }) => !coin || toNumberOrZero(assets) !== 0);

  if (Number.isNaN(total)) {
    // The response has neither a total nor rows with money, so it's unknown whether the group is empty.
    if (!rowsWithMoney.length) throw unknownBalanceError();
    return [balanceWorth(Number.NaN)];
  }
  if (total !== 0) return [balanceWorth(roundUpToCents(total))];
  // The server counts coins without a price as 0, so there can be money despite a total of 0. `unpricedCoinsOf` lists such coins of
  // the spot account one by one, so they don't count here.
  const rowsNotInTotal = kind === 'spot' ? rowsWithMoney.filter(({ coin }) => !coin) : rowsWithMoney;
  return rowsNotInTotal.length ? [balanceWorth(Number.NaN)] : [];
};

/** Spot coins without a price, each with its amount. */
const unpricedCoinsOf = (snapshot: FullBalanceSnapshot): OpenBalance[] => {
  const hasPrice = (coin: string) => Number(snapshot.prices?.[coin]?.price_in_usd) > 0;
  return (spotRowsOf(snapshot) ?? [])
    .filter(({ coin, assets }) => coin && toNumberOrZero(assets) !== 0 && !hasPrice(coin))
    .map(({ coin, assets = Number.NaN }) => ({
      kind: 'spot',
      id: coin,
      value: new SafeDecimal(assets).toFixed(),
      coin: SymbolDataProvider.getCoinDisplay(coin),
      isUnpriced: true,
    }));
};

/** Open balances by kind. Throws if anything can't be read, as the user could otherwise lose money. */
export const findOpenBalances = (snapshot: FullBalanceSnapshot): OpenBalance[] => {
  const { bot_account, trader_account, circuit_breaker_tag, total_in_usdt } = snapshot;
  // `circuit_breaker_tag` lists accounts that the server couldn't load.
  if (isBotAccountMissing(snapshot) || circuit_breaker_tag?.length) throw unknownBalanceError();
  // `trader_account` only has futures; `bot_account` has all other groups, such as spot and cards.
  const groups = [bot_account, trader_account].flatMap((account) => account?.detail ?? []);
  // The server has returned only a part of the spot coins.
  if (groups.some(hasMoreSpotRows)) throw unknownBalanceError();
  const nonZeroBalances = [...groups.flatMap(balancesOf), ...unpricedCoinsOf(snapshot)];
  // The total also includes balances outside the groups.
  if (!nonZeroBalances.length && toNumberOrNaN(total_in_usdt) !== 0) throw unknownBalanceError();
  return nonZeroBalances;
};

/** Value in USDT of balances that no withdrawal or order accepts. The final confirmation says that they are lost. */
const maxDust = 1;

/** Unknown values don't count as dust. */
const isDust = ({ coin, value, isUnpriced }: OpenBalance) =>
  !isUnpriced && coin === 'USDT' && Math.abs(Number(value)) < maxDust;

/** Money that the user has to take out, or wait for, before closing the account. */
export const queryOpenBalances = (app_lang: string): Observable<OpenBalance[]> =>
  forkJoin([loadBalances(app_lang).pipe(map(findOpenBalances)), loadOutstandingMoney()]).pipe(
    map((lists) => lists.flat<OpenBalance[][]>().filter((balance) => !isDust(balance))),
  );
