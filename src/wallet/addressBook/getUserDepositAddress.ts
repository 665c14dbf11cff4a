import type { Observable } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { hosts, question } from '@/trade_api/requests';

interface UserDepositAddress {
  address?: string;
  /** Tells the users apart where they share an address. */
  tag?: string;
  uid?: string;
  nickname?: string;
  head_path?: string;
}

/** Where another user of the exchange receives a coin, and who they are; an empty record for an unknown UID. */
export const getUserDepositAddress = (
  code: string,
  uid: string,
): Observable<UserDepositAddress | undefined> =>
  question(`${hosts().walletApiHost}/user_deposit_address/`, { code, uid }, { authType: AuthType.Spot });
