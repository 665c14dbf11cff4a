import { map, type Observable, switchMap, takeUntil } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { AccountTradeType } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { randomId } from '@/platform/randomId';
import { question, sendChange, type Fields, hosts } from '@/trade_api/requests';
import { type BalanceSnapshotV2, type BalancesReply, formatBalanceData } from './balanceRows';
import type { BalanceGroup, BalancesCoins, FullBalanceSnapshot } from './balanceRecords';
import { readBalances, readCoins, readGroup } from './readBalances';

const fullToken = { authType: AuthType.FullToken };

interface Transfer {
  from_account_type: AccountTradeType;
  target_account_type: AccountTradeType;
  coin: string;
  amount: string;
}

/** What the day began with, and what has come and gone since. */
export interface BalancesStat {
  today_deposit_withdraw?: Fields;
  today_init_balances?: Fields;
}

/** A change of the wallet's rules, for which the user has given codes. */
const proven = (path: string, data: Fields): Observable<unknown> =>
  getTradeDependencyInstance()
    .calcEnvData(0)
    .pipe(
      // The next user has allowed nothing of it.
      takeUntil(userChange$),
      switchMap((bzdata) =>
        sendChange(`${hosts().walletApiHost}/${path}/`, { ...data, bzdata }, { needRiskSignature: true }),
      ),
    );

/** The id under which the balance service books a transfer: 32 characters. */
export const transferIdOf = (id: string) => id.replaceAll('-', '');

/** What the balance service and the wallet can be asked and told. */
export const AssetAPILib = {
  getBalanceV2$: (): Observable<BalanceSnapshotV2> =>
    question<BalancesReply>(`${hosts().balanceApiHost}/balances_full/`, {}, fullToken).pipe(
      map(formatBalanceData),
    ),

  getBalancesFull: (app_lang: string): Observable<FullBalanceSnapshot> =>
    question<FullBalanceSnapshot>(
      `${hosts().balanceApiHostV2}/balances_full`,
      { app_lang, merge_order_group: true },
      fullToken,
    ).pipe(map(readBalances)),

  getBalancesCoins: (app_lang: string): Observable<BalancesCoins> =>
    question<BalancesCoins>(`${hosts().balanceApiHostV2}/balances_full/coins`, { app_lang }, fullToken).pipe(
      map(readCoins),
    ),

  /** A page of one group: the first one for "0". */
  getBalancesFullDetail: (query: { app_lang: string; type: string; page_token: string }) =>
    question<BalanceGroup & { next_page_token?: string }>(
      `${hosts().balanceApiHostV2}/balances_full/detail`,
      { ...query, merge_order_group: true },
      fullToken,
    ).pipe(map(readGroup)),

  getBalancesStat$: () => question<BalancesStat>(`${hosts().balanceApiHost}/balances_stat/`, {}, fullToken),

  /** Moves a coin between the accounts. The same id never moves it twice. */
  transfer: ({ from_account_type, target_account_type, coin, amount }: Transfer, id = randomId()) => {
    const client_transfer_id = transferIdOf(id);
    return sendChange<{ transfer_id?: string }>(
      `${hosts().balanceApiHost}/transfer/`,
      { direction: `${from_account_type}-${target_account_type}`, coin, amount, client_transfer_id },
      { once: client_transfer_id },
    );
  },

  setWhiteListStatus: ({ status, verifyInfo }: { status: unknown; verifyInfo: Fields }) =>
    proven('modify_user_whitelist_status', { modify_status: status, ...verifyInfo }),
  addAddressBookItem: (item: Fields) => proven('add_address', item),
  modifyAddressBookItemWhiteListStatus: (item: Fields) => proven('modify_address_status', item),

  withdrawCancel: (id: string) =>
    Network.delete$<unknown>({
      url: `${hosts().walletApiHost}/withdraw/${id}/`,
      authType: AuthType.Spot,
      once: true,
    }),
};
