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
import type { Fields } from '@/network/request/ask';

/** Who has neither an authenticator nor a full identity check can't prove anything about cards. */
const canProve = async (): Promise<boolean> => {
  const { otpState: otp } = accountInfo.read();
  const kyc = kycData.read();
  if (otp === OtpState.BOUND || isVerified(kyc)) return true;
  // What could not be read at the start says nothing about them.
  if (!kyc && isVerified(await firstValueFrom(getKycData()))) return true;
  return !otp && (await firstValueFrom(getOtpState())) === OtpState.BOUND;
};
const isVerified = (kyc: KycData | null) => Number(kyc?.kycLevel) >= 2;

const showWhatIsMissing = async () => {
  const [{ showConstraintFactorAuthWarning }] = await Promise.all([
    import('@/account/screens/guides/showConstraintFactorAuthWarning'),
    loadTexts('account'),
  ]);
  showConstraintFactorAuthWarning($st('card_proof_missing_title'), $st('card_proof_missing_desc'));
};

class CardSession extends BaseWithdrawSession {
  start(...args: Parameters<CardSession['startSession']>) {
    this.startSession(...args);
  }
}
type SessionKind = new (params: SessionParams) => CardSession;

const sessionKinds = new Map<VerifyCodeAction, SessionKind>();
/** One kind for each usage: refusals are remembered by it. */
const sessionFor = (usage: VerifyCodeAction): SessionKind => {
  const known = sessionKinds.get(usage);
  if (known) return known;
  const Session = class extends CardSession {
    constructor(params: SessionParams) {
      super(params, usage);
    }
  };
  sessionKinds.set(usage, Session);
  return Session;
};

/**
 * Has the user prove what they do with a card, and then does it: `bizParams` is what will be sent, but for `txn_id` and the
 * request's own id. The servers refuse anything else. It ends without a value when the user leaves the proof, or can't give one
 * yet.
 */
export const proveForCard = (
  usage: VerifyCodeAction,
  bizParams: Fields,
  act: (txn_id: string) => Observable<unknown>,
): Observable<unknown> =>
  defer(canProve).pipe(
    switchMap((can) =>
      can
        ? requestVerification(sessionFor(usage), (session, { deviceInfo }) =>
            session.start(bizParams, deviceInfo, ({ txn_id }) => act(txn_id)),
          )
        : from(showWhatIsMissing()).pipe(switchMap(() => EMPTY)),
    ),
  );
