import { defer, EMPTY, firstValueFrom, from, type Observable, switchMap } from 'rxjs';
import { getKycData, getOtpState } from '@/account/client/AccountService';
import { OtpState } from '@/account/client/OtpState';
import type { KycData } from '@/account/kyc/KycData';
import { kycData } from '@/account/kyc/kycSlice';
import { accountInfo } from '@/account/state/accountInfo';
import { requestVerification } from '@/account/verification/requestVerification';
import type { SessionParams } from '@/account/verification/SessionParams';
import { BaseWithdrawSession } from '@/account/verification/transactions/withdrawSessions';
import type { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import type { Fields } from '@/network/request/requests';

/** Verifications about cards require an authenticator or a full identity verification. */
const canVerify = async (): Promise<boolean> => {
  const { otpState: otp } = accountInfo.read();
  const kyc = kycData.read();
  if (otp === OtpState.BOUND || isVerified(kyc)) return true;
  // Data that is missing because it couldn't be loaded at the start is requested again.
  if (!kyc && isVerified(await firstValueFrom(getKycData()))) return true;
  return !otp && (await firstValueFrom(getOtpState())) === OtpState.BOUND;
};
const isVerified = (kyc: KycData | null) => Number(kyc?.kycLevel) >= 2;

const showMissingFactors = async () => {
  const [{ showConstraintFactorAuthWarning }] = await Promise.all([
    import('@/account/screens/guides/showConstraintFactorAuthWarning'),
    loadTexts('account'),
  ]);
  showConstraintFactorAuthWarning($st('card_proof_missing_title'), $st('card_proof_missing_desc'));
};

/** Verifies an action on a card in the same way as a withdrawal. */
class CardSession extends BaseWithdrawSession {
  /** Makes the protected `startSession` public. */
  start(...args: Parameters<CardSession['startSession']>) {
    this.startSession(...args);
  }
}
type SessionClass = new (params: SessionParams) => CardSession;

const sessionClasses = new Map<VerifyCodeAction, SessionClass>();
/**
 * Returns the session class of an action, always the same one. After too many wrong codes, `requestVerification` locks a class, so
 * with a common class, one action would block all others.
 */
const sessionClassFor = (action: VerifyCodeAction): SessionClass => {
  const existingClass = sessionClasses.get(action);
  if (existingClass) return existingClass;
  class ActionSession extends CardSession {
    constructor(params: SessionParams) {
      super(params, action);
    }
  }
  sessionClasses.set(action, ActionSession);
  return ActionSession;
};

/**
 * Asks the user to verify an action on a card, then calls `sendAction`. `bizParams`: the data that will be sent, without `txn_id`
 * and the request's id; the servers reject any other data. Completes without a value if the user cancels, or can't be verified
 * yet.
 */
export const verifyCardAction = (
  action: VerifyCodeAction,
  bizParams: Fields,
  sendAction: (txn_id: string) => Observable<unknown>,
): Observable<unknown> =>
  defer(canVerify).pipe(
    switchMap((isPossible) =>
      isPossible
        ? requestVerification(sessionClassFor(action), (session, { deviceInfo }) =>
            session.start(bizParams, deviceInfo, ({ txn_id }) => sendAction(txn_id)),
          )
        : from(showMissingFactors()).pipe(switchMap(() => EMPTY)),
    ),
  );
