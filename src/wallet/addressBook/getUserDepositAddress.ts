import { map, type Observable } from 'rxjs';
import { defineRecord, text } from '@/network/answer/fields';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';

const readAddress = defineRecord({
  address: text(),
  /** Tells the users apart where they share an address. */
  tag: text(),
  uid: text(),
  nickname: text(),
  head_path: text(),
});
type UserDepositAddress = ReturnType<typeof readAddress>;

/** Where another user of the exchange receives a coin, and who they are; an empty record for an unknown UID. */
export const getUserDepositAddress = (code: string, uid: string): Observable<UserDepositAddress> =>
  question(`${hosts().walletApiHost}/user_deposit_address/`, { code, uid }, { authType: AuthType.Spot }).pipe(
    map(readAddress),
  );
