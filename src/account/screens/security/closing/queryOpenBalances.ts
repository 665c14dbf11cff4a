import { firstValueFrom, forkJoin, map, type Observable } from 'rxjs';
import { loadTexts } from '@/base/texts/loadTexts';
import { toNumberOrNaN, toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { stringEnum } from '@/network/stringEnum';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import {
  type BalanceGroup,
  cardGroups,
  type FullBalanceSnapshot,
  isBotAccountMissing,
  MainGroupTypeEnum,
  spotGroups,
} from '@/wallet/balances/balanceRecords';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';
import { isArriving } from '@/wallet/terms';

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

export interface OpenBalance {
  kind: Exclude<MyWalletBalanceTypeName, 'all'> | 'deposit';
  /** Name on the assets page. */
  title?: string;
  /** `NaN` if unknown, such as for coins without a price. */
  value: string | number;
  /** Coin of the value. Default: USDT. */
  coin?: string;
  /** Of a deposit, as there can be several. */
  id?: string;
}

const kindOf = (type: string): OpenBalance['kind'] => {
  if (spotGroups.includes(type)) return 'spot';
  if (type === MainGroupTypeEnum.position) return 'future';
  return cardGroups.has(type) ? 'fund' : 'financialAccount';
};

const unknownBalanceError = () => new Error('The open balances of the account could not be loaded');

/** To cents, so that no balance appears as 0. */
const roundUp = (value: number | string) => new SafeDecimal(value).toFixed(2, SafeDecimal.ROUND_UP);

/** The group's balance, or an empty list. The server counts coins without a price as 0, so the value is `NaN` then. */
const balancesOf = ({ type, title, list = [], total_in_usdt }: BalanceGroup): OpenBalance[] => {
  const totalValue = toNumberOrNaN(total_in_usdt);
  // Investments have no `coin`.
  const hasRows = list.some(({ coin, assets }) => !coin || toNumberOrZero(assets) !== 0);
  if (!hasRows && totalValue === 0) return [];
  if (!hasRows && Number.isNaN(totalValue)) throw unknownBalanceError();
  return [{ kind: kindOf(type), title, value: totalValue ? roundUp(totalValue) : Number.NaN }];
};

/** Open balances by kind. Throws if anything can't be read, as the user could otherwise lose money. */
export const findOpenBalances = (snapshot: FullBalanceSnapshot): OpenBalance[] => {
  const { bot_account, trader_account, circuit_breaker_tag, total_in_usdt } = snapshot;
  // `circuit_breaker_tag` lists accounts that the server couldn't load.
  if (isBotAccountMissing(snapshot) || circuit_breaker_tag?.length) throw unknownBalanceError();
  // `trader_account` only has futures; `bot_account` has all other groups, such as spot and cards.
  const nonZeroBalances = [bot_account, trader_account]
    .flatMap((account) => account?.detail ?? [])
    .flatMap(balancesOf);
  // The total also includes balances outside the groups.
  if (!nonZeroBalances.length && toNumberOrNaN(total_in_usdt) !== 0) throw unknownBalanceError();
  return nonZeroBalances;
};

/** Value in USDT of balances that no withdrawal or order accepts. The final confirmation says that they are lost. */
const maxDust = 1;

/** Loaded on demand, as the other account pages don't need the code and texts of the on-chain wallet. */
const loadOnchainWallet = async (): Promise<OpenBalance> => {
  const [{ WalletAccountService }] = await Promise.all([import('@/onchain/requests'), loadTexts('onchain')]);
  const { total_usd } = await queries.fetch({ ...WalletAccountService.getWalletInfo(), staleTime: 0 });
  return { kind: 'onchain', value: roundUp(total_usd) };
};

/** Deposits that should arrive soon. Balances don't include them yet, and nobody could reach them in a closed account. */
const loadComingDeposits = async (): Promise<OpenBalance[]> => {
  const wallet = new AssetAPIImpl();
  // All coins, from the first deposit on.
  const records = await firstValueFrom(wallet.fetchDepositWithdrawHistoryV2('', 'deposit', 0));
  const deposits = records.filter(isArriving);
  const coins = deposits.length ? await firstValueFrom(wallet.requestAllBrokerCoins()) : [];
  return deposits.map(({ id, currency, amount }) => ({
    id,
    kind: 'deposit',
    value: amount,
    coin: coins.find((coin) => coin.currency === currency)?.display_name ?? currency,
  }));
};

/** Balances that the user has to take out before closing the account, and deposits that the user has to wait for. */
export const queryOpenBalances = (app_lang: string): Observable<OpenBalance[]> =>
  forkJoin([
    AssetAPILib.getBalancesFull(app_lang).pipe(map(findOpenBalances)),
    loadOnchainWallet(),
    loadComingDeposits(),
  ]).pipe(
    map(([openBalances, wallet, deposits]) => [
      // Keeps unknown values.
      ...[...openBalances, wallet].filter(({ value }) => !(Math.abs(Number(value)) < maxDust)),
      ...deposits,
    ]),
  );
