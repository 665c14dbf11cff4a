import { map, type Observable, switchMap, takeUntil } from 'rxjs';
import { decimalTextField, defineRecord, nested } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { AccountTradeType } from '@/network/edition/edition';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, sendChange, sendQuery } from '@/network/request/requests';
import { userChange$ } from '@/network/user/userChange';
import { randomId } from '@/platform/proof/randomId';
import type { BalanceGroup, BalancesCoins, FullBalanceSnapshot } from './balanceRecords';
import { type BalanceSnapshotV2, formatBalanceData } from './balanceSnapshotV2';
import { readBalances, readCoins, readGroupPage } from './readBalances';

const fullToken = { authType: AuthType.FullToken };

/** A transfer between accounts: `bot` holds the money for spot trading and bots, `trader` that for futures. */
interface Transfer {
  from_account_type: AccountTradeType;
  target_account_type: AccountTradeType;
  coin: string;
  amount: string;
}

/** Values at the start of the day, and deposits and withdrawals since. "finance" is everything outside of the spot account. */
const readStat = defineRecord({
  today_deposit_withdraw: nested(
    defineRecord({
      deposit_in_usd: decimalTextField(),
      withdraw_in_usd: decimalTextField(),
      /** What was moved there, less what was taken out. */
      finance_deposit_in_usd: decimalTextField(),
    }),
  ),
  today_init_balances: nested(
    defineRecord({ total_in_usd: decimalTextField(), finance_total_in_usd: decimalTextField() }),
  ),
});
export type BalancesStat = ReturnType<typeof readStat>;

/** Sends a verified change of the withdrawal rules, with risk data of the device (`bzdata`). 0 is the basic type of that data. */
const sendVerified = (path: string, data: Fields): Observable<unknown> =>
  getTradeDependencyInstance()
    .calcEnvData(0)
    .pipe(
      // Only the user who verified the change may send it.
      takeUntil(userChange$),
      switchMap((bzdata) =>
        sendChange(`${hosts().walletApiHost}/${path}/`, { ...data, bzdata }, { needRiskSignature: true }),
      ),
    );

/** Transfer id in the format of the balance service: 32 characters. */
export const transferIdOf = (id: string) => id.replaceAll('-', '');

/** Requests of the balance service and the wallet. */
export const AssetAPILib = {
  /** No page uses it at present. For displayed balances, see `getBalancesFull`. */
  getBalanceV2$: (): Observable<BalanceSnapshotV2> =>
    sendQuery(`${hosts().balanceApiHost}/balances_full/`, {}, fullToken).pipe(map(formatBalanceData)),

  /** Balances in groups, such as spot, bots and earn products. */
  getBalancesFull: (app_lang: string): Observable<FullBalanceSnapshot> =>
    sendQuery(
      `${hosts().balanceApiHostV2}/balances_full`,
      { app_lang, merge_order_group: true },
      fullToken,
    ).pipe(map(readBalances)),

  /** The same balances by coin. `allCoinsOf` returns one row for each. */
  getBalancesCoins: (app_lang: string): Observable<BalancesCoins> =>
    sendQuery(`${hosts().balanceApiHostV2}/balances_full/coins`, { app_lang }, fullToken).pipe(
      map(readCoins),
    ),

  /** Loads one page of a long group, such as the bots. `type`: that of the group. The first page has the token "0". */
  getBalancesFullDetail: (query: {
    app_lang: string;
    type: string;
    page_token: string;
  }): Observable<BalanceGroup> =>
    sendQuery(
      `${hosts().balanceApiHostV2}/balances_full/detail`,
      { ...query, merge_order_group: true },
      fullToken,
    ).pipe(map(readGroupPage)),

  getBalancesStat$: (): Observable<BalancesStat> =>
    sendQuery(`${hosts().balanceApiHost}/balances_stat/`, {}, fullToken).pipe(map(readStat)),

  /** Transfers a coin between accounts. A repeated request with the same id has no effect. */
  transfer: ({ from_account_type, target_account_type, coin, amount }: Transfer, id = randomId()) => {
    const client_transfer_id = transferIdOf(id);
    return sendChange(
      `${hosts().balanceApiHost}/transfer/`,
      { direction: `${from_account_type}-${target_account_type}`, coin, amount, client_transfer_id },
      { once: client_transfer_id },
    );
  },

  /** Limits withdrawals to trusted addresses, or allows any if `status` is false. `verifyInfo`: id of the user's verification. */
  setWhiteListStatus: ({ status, verifyInfo }: { status: unknown; verifyInfo: Fields }) =>
    sendVerified('modify_user_whitelist_status', { modify_status: status, ...verifyInfo }),
  addAddressBookItem: (item: Fields) => sendVerified('add_address', item),
  modifyAddressBookItemWhiteListStatus: (item: Fields) => sendVerified('modify_address_status', item),

  withdrawCancel: (id: string) =>
    Network.delete$({
      url: `${hosts().walletApiHost}/withdraw/${id}/`,
      authType: AuthType.Spot,
      // These requests have no id.
      once: true,
    }),
};
