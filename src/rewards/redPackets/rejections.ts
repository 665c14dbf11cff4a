/*
 * Maps the error codes of packet requests to texts and reactions. `packetErrorText` only chooses a
 * text, so it can be used without showing anything, while `RedPacketParseError` also acts on the
 * error. Both work without a context, in which case the texts that need its details give way to
 * the general one.
 */
import { recoveryActionOf } from '@/base/error/rejectionTexts';
import type { Translate } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { amountText } from '@/wallet/withdrawal/amount';
import { rejectionText } from '@/wallet/withdrawal/rejectionText';
import { requestLevelOne } from './levelOne';

/** Daily limit for sending packets, in USD. */
export interface SenderLimitInfo {
  day_limit?: string;
  day_used?: string;
  day_left?: string;
  kyc_level?: number;
}

const packetNotFoundCode = '40301001';
const verificationRequiredCode = '40301002';
const dayLimitReachedCode = '40301004';
const invitationNotFoundCode = '40301008';

/** The invitation code doesn't exist. */
export const isUnknownInvitation = (error: unknown) => errorCodeOf(error) === invitationNotFoundCode;

/** The packet doesn't exist. */
export const isUnknownPacket = (error: unknown) => errorCodeOf(error) === packetNotFoundCode;

interface ErrorContext {
  limitInfo?: SenderLimitInfo;
  invitationCode?: string;
}

export const packetErrorText = (
  st: Translate,
  error: unknown,
  { limitInfo, invitationCode: enteredCode }: ErrorContext = {},
): string => {
  const code = errorCodeOf(error);
  // The text quotes the entered code, so without one, or with an empty one, the error gets the
  // general text from `rejectionText`.
  if (code === invitationNotFoundCode && enteredCode)
    return st('red_packet_error_invalid_invitation_code', { code: enteredCode });
  if (code === dayLimitReachedCode && limitInfo?.day_left)
    return st('red_packet_error_day_left', { amount: amountText(limitInfo.day_left) });
  return rejectionText(error, st);
};

/** Shows why the server rejected a request about a packet, with a button that helps if there is one. */
export const RedPacketParseError = (st: Translate, error: unknown, context?: ErrorContext) => {
  if (errorCodeOf(error) === verificationRequiredCode) return requestLevelOne();
  const content = packetErrorText(st, error, context);
  // Looked up from the error itself, not from the text, so a packet-specific message can still
  // come with a recovery action.
  const offerAction = recoveryActionOf(error);
  if (offerAction) offerAction(content);
  else showExplanation({ content });
};
