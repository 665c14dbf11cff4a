import { map, type Observable } from 'rxjs';
import { numberOf, toNumberOrNaN } from '@/network/answer/fields';
import { named } from '@/network/named';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import {
  type BalanceGroup,
  cardGroups,
  type FullBalanceSnapshot,
  isBotAccountLate,
  MainGroupTypeEnum,
  spotGroups,
} from '@/wallet/balances/balanceRecords';

/** The kinds of balance that a user has. */
export const MyWalletBalanceTypeName = named(
  'all',
  'spot',
  'future',
  'fund',
  'financialAccount',
  'tradeAccount',
);
export type MyWalletBalanceTypeName = keyof typeof MyWalletBalanceTypeName;

export interface HeldBalance {
  kind: Exclude<MyWalletBalanceTypeName, 'all'>;
  /** As the assets page calls it. */
  title?: string;
  /** In USDT. */
  value: string | number;
}

const kindOf = (type: string): HeldBalance['kind'] => {
  if (spotGroups.includes(type)) return 'spot';
  if (type === MainGroupTypeEnum.position) return 'future';
  return cardGroups.has(type) ? 'fund' : 'financialAccount';
};

const unreadable = () => new Error('Nobody knows what the account holds');

/** What lies in a group, if anything. A coin without a price is worth 0 there, and may be much all the same. */
const heldIn = ({ type, title, list = [], total_in_usdt }: BalanceGroup): HeldBalance[] => {
  const worth = toNumberOrNaN(total_in_usdt);
  const hasRows = list.some(({ coin, assets }) => !coin || numberOf(assets) !== 0);
  if (!hasRows && worth === 0) return [];
  if (!hasRows && Number.isNaN(worth)) throw unreadable();
  const value = worth ? new SafeDecimal(worth).toFixed(2, SafeDecimal.ROUND_UP) : Number.NaN;
  return [{ kind: kindOf(type), title, value }];
};

/** What an account still holds, kind by kind. Whatever can't be read is an error: it may be money. */
export const readHeldBalances = (snapshot: FullBalanceSnapshot): HeldBalance[] => {
  const { bot_account, trader_account, circuit_breaker_tag, total_in_usdt } = snapshot;
  if (isBotAccountLate(snapshot) || circuit_breaker_tag?.length) throw unreadable();
  const held = [bot_account, trader_account].flatMap((account) => account?.detail ?? []).flatMap(heldIn);
  // What is in none of the groups is money, too.
  if (!held.length && toNumberOrNaN(total_in_usdt) !== 0) throw unreadable();
  return held;
};

/** What the user would lose with the account. */
export const queryHeldBalances = (app_lang: string): Observable<HeldBalance[]> =>
  AssetAPILib.getBalancesFull(app_lang).pipe(map(readHeldBalances));
