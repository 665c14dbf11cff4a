// Spare: part of this area's interface, but no page uses it at present. The servers still support this request.

import { map } from 'rxjs';
import { readToken, requestOf } from '@/account/kyc/requests';
import { Network } from '@/network/request/Network';

/** The token for the identity verification that is required before resetting the authenticator. */
export const getResetOtpSumsubToken = () =>
  Network.get(requestOf('/user/get_resetotp_sumsub_token')).pipe(map(readToken));
