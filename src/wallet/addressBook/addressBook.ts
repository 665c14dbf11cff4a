import { map, type Observable, of, switchMap } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { VerifyTransaction } from '@/account/verification/transactions/VerifyTransaction';
import { BaseWithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { dataOf, defineRecord, flag, flagOf, id, requireList } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { type Fields, hosts, question, sendChange } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { refusalText } from '@/wallet/withdrawal/refusalText';

const readEntry = defineRecord({
  addressId: id(),
  /** What the user calls it. */
  tag: id(),
  address: id(),
  memo: id(),
  coinName: id('coin'),
  /** The coin on its chain: "USDT_TRC20". */
  currency: id('code'),
  protocol: id(),
  /** Coins may go there while only trusted addresses are allowed. */
  isWhite: flag(),
});
/** Where the user sends coins: an address on a chain, or another account of the exchange. */
export type SavedAddress = ReturnType<typeof readEntry>;

const addressBook = {
  key: ['wallet', 'address book'],
  ask: () =>
    question(`${hosts().walletApiHost}/address_book/`, {}, { authType: AuthType.Spot }).pipe(
      map((answer) => ({
        isWhiteListOn: flagOf(dataOf(answer).is_white_list_on),
        entries: requireList(answer, 'list').map(readEntry),
      })),
    ),
};

/** What the user has saved: all entries, and whether coins may only go to trusted ones. */
export const useAddressBook = () => useQuery(addressBook);
export const refreshAddressBook = () => void queries.refresh(addressBook.key);

/** Proves that it is the user who changes where coins may go. */
class RulesSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.withdraw);
  }

  start(change: Fields, deviceInfo: unknown) {
    this.startSession(change, deviceInfo, of);
  }
}

const proven = (change: Fields, send: (verifyInfo: { txn_id: string }) => Observable<unknown>) =>
  requestVerification(RulesSession, (session, { deviceInfo }) => session.start(change, deviceInfo)).pipe(
    switchMap(({ txn_id }) => send({ txn_id })),
    map(() => true),
  );

type NewAddress = Omit<SavedAddress, 'addressId'>;

/** Saves an entry after the user's proof. It ends without a value when the user leaves that, and nothing is saved. */
export const createAddAddressData = ({ isWhite, coinName, currency, ...entry }: NewAddress) => {
  const item = {
    ...entry,
    coin: coinName,
    code: currency,
    is_white: isWhite,
  };
  return proven(item, (proof) => AssetAPILib.addAddressBookItem({ ...item, ...proof }));
};

export const deleteAddress = (address_id: string): Observable<unknown> =>
  sendChange(`${hosts().walletApiHost}/delete_address/`, { address_id }, { authType: AuthType.Spot });

/** Trusts an entry, or no longer. */
export const setTrusted = (address_id: string, modify_status: boolean) => {
  const item = { address_id, modify_status };
  return proven(item, (proof) => AssetAPILib.modifyAddressBookItemWhiteListStatus({ ...item, ...proof }));
};

/** Lets coins leave to trusted entries only, or to any address. */
export const setWhiteListOn = (status: boolean) =>
  proven({ modify_status: status }, (verifyInfo) => AssetAPILib.setWhiteListStatus({ status, verifyInfo }));

/** Tells why a change of the address book was refused. */
export const parseError = (code: unknown, st: Translate, message: unknown) =>
  toast(refusalText({ code, message }, st));
