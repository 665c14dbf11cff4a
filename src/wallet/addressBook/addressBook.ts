import { map, type Observable, of, switchMap } from 'rxjs';
import { requestVerification } from '@/account/verification/requestVerification';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { VerifyTransaction } from '@/account/verification/transactions/VerifyTransaction';
import { BaseWithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import type { Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { defineRecord, flag, id, requireList, toBoolean, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendChange, sendQuery } from '@/network/request/requests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';

// `id` reads a text, which is empty if missing.
const readEntry = defineRecord({
  addressId: id(),
  /** Name given by the user. */
  tag: id(),
  address: id(),
  memo: id(),
  coinName: id('coin'),
  /** Coin and chain: "USDT_TRC20". */
  currency: id('code'),
  protocol: id(),
  /** Withdrawals to this address are allowed while the whitelist is on. */
  isTrusted: flag('is_white'),
});
/** Destination for withdrawals: an address on a chain, or the internal account of another user. */
export type SavedAddress = ReturnType<typeof readEntry>;

interface AddressBook {
  isWhiteListOn: boolean;
  entries: SavedAddress[];
}
/** `untrustedMemo`: the address is trusted, but not with this memo. Users who share an address differ only by the memo. */
type Trust = 'trusted' | 'untrusted' | 'untrustedMemo';

/**
 * Whether withdrawals to an address are allowed, to show this before the user submits one. The server checks it again, so all
 * addresses count as trusted until the address book is loaded. `memo`: `undefined` if the chain has none.
 */
export const trustIn = (addressBook: AddressBook | undefined, address: string, memo?: string): Trust => {
  if (!addressBook?.isWhiteListOn) return 'trusted';
  const trustedEntries = addressBook.entries.filter((entry) => entry.isTrusted && entry.address === address);
  if (!trustedEntries.length) return 'untrusted';
  const isMemoTrusted = memo === undefined || trustedEntries.some((entry) => entry.memo === memo);
  return isMemoTrusted ? 'trusted' : 'untrustedMemo';
};

const addressBook = {
  key: ['wallet', 'address book'],
  queryFn: () =>
    sendQuery(`${hosts().walletApiHost}/address_book/`, {}, { authType: AuthType.Spot }).pipe(
      map((response) => ({
        isWhiteListOn: toBoolean(toRecordOrEmpty(response).is_white_list_on),
        entries: requireList(response, 'list').map(readEntry),
      })),
    ),
};

/**
 * All saved addresses, and whether withdrawals are limited to trusted ones. Updated regularly, as another device can trust an
 * address while a form is open here.
 */
export const useAddressBook = () => useQuery({ ...addressBook, refetchInterval: minute / 2 });
export const refreshAddressBook = () => void queries.refresh(addressBook.key);

/**
 * Verifies a new address or another change of the rules for withdrawals, but doesn't send it. Emits the verification, whose id
 * `verifyAndSend` sends with the change.
 */
class RulesSession extends BaseWithdrawSession<VerifyTransaction> {
  constructor(params: SessionParams<VerifyTransaction>) {
    super(params, VerifyCodeAction.withdraw);
  }

  start(change: Fields, deviceInfo: unknown) {
    this.startSession(change, deviceInfo, (verification) => of(verification));
  }
}

/** Verifies a change, and sends it with the id of the verification. Completes without a value if the user cancels. */
const verifyAndSend = (change: Fields, send: (verifyInfo: { txn_id: string }) => Observable<unknown>) =>
  requestVerification(RulesSession, (session, { deviceInfo }) => session.start(change, deviceInfo)).pipe(
    switchMap(({ txn_id }) => send({ txn_id })),
    map(() => true),
  );

type NewAddress = Omit<SavedAddress, 'addressId'>;

/** Saves an address after verification. Completes without a value if the user cancels. */
export const createAddAddressData = ({ isTrusted, coinName, currency, ...entry }: NewAddress) => {
  const item = {
    ...entry,
    coin: coinName,
    code: currency,
    is_white: isTrusted,
  };
  return verifyAndSend(item, (verification) => AssetAPILib.addAddressBookItem({ ...item, ...verification }));
};

/** Needs no verification, unlike the other changes. */
export const deleteAddress = (address_id: string): Observable<unknown> =>
  sendChange(`${hosts().walletApiHost}/delete_address/`, { address_id }, { authType: AuthType.Spot });

/** Marks an address as trusted, or as untrusted. */
export const setTrusted = (address_id: string, isTrusted: boolean) => {
  const item = { address_id, modify_status: isTrusted };
  return verifyAndSend(item, (verification) =>
    AssetAPILib.modifyAddressBookItemWhiteListStatus({ ...item, ...verification }),
  );
};

/** Limits withdrawals to trusted addresses, or allows any address. */
export const setWhiteListOn = (status: boolean) =>
  // The verification and the request have different names for the same value.
  verifyAndSend({ modify_status: status }, (verifyInfo) =>
    AssetAPILib.setWhiteListStatus({ status, verifyInfo }),
  );

/** Shows why the server rejected a change of the address book. */
export const parseError = (code: unknown, st: Translate, message: unknown) =>
  toast(rejectionText({ code, message }, st));
