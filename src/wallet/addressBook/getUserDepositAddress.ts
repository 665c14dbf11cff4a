import { map, type Observable } from 'rxjs';
import { defineRecord, text } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

const readAddress = defineRecord({
  address: text(),
  /** Identifies the user if several share an address. */
  tag: text(),
  uid: text(),
  nickname: text(),
  /** Avatar. */
  head_path: text(),
});
type UserDepositAddress = ReturnType<typeof readAddress>;

/** Address and profile of another user, all undefined for unknown UIDs. `code`: coin on its chain, such as "USDT_TRC20". */
export const getUserDepositAddress = (code: string, uid: string): Observable<UserDepositAddress> =>
  sendQuery(
    `${hosts().walletApiHost}/user_deposit_address/`,
    { code, uid },
    { authType: AuthType.Spot },
  ).pipe(map(readAddress));
