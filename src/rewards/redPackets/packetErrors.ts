import { recoveryActionOf } from '@/base/error/rejectionTexts';
import type { Translate } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { amountText } from '@/wallet/withdrawal/amount';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import { requestLevelOne } from './levelOne';

const packetNotFoundCode = '40301001';
const verificationRequiredCode = '40301002';
const dayLimitReachedCode = '40301004';
const invitationNotFoundCode = '40301008';
const untrustedAddressCode = '-3007';

/** The invitation code doesn't exist. */
export const isUnknownInvitation = (error: unknown) => errorCodeOf(error) === invitationNotFoundCode;

/** The packet doesn't exist. */
export const isUnknownPacket = (error: unknown) => errorCodeOf(error) === packetNotFoundCode;

interface ErrorContext {
  invitationCode?: string;
}

export const packetErrorText = (
  st: Translate,
  error: unknown,
  { invitationCode: enteredCode }: ErrorContext = {},
): string => {
  const code = errorCodeOf(error);
  if (code === invitationNotFoundCode && enteredCode)
    return st('red_packet_error_invalid_invitation_code', { code: enteredCode });
  // The error has the current limits: those that the app has loaded are outdated.
  const dayLeft = toOptionalText(toRecordOrEmpty(toRecordOrEmpty(error).data).day_left);
  if (code === dayLimitReachedCode && dayLeft)
    return st('red_packet_error_day_left', { amount: amountText(dayLeft) });
  if (code === untrustedAddressCode) return st('red_packet_trusted_only');
  return rejectionText(error, st);
};

/** Shows why the server rejected a request about a packet, with a button that helps if there is one. */
export const RedPacketParseError = (st: Translate, error: unknown, context?: ErrorContext) => {
  if (errorCodeOf(error) === verificationRequiredCode) return requestLevelOne();
  const content = packetErrorText(st, error, context);
  const offerAction = recoveryActionOf(error);
  if (offerAction) offerAction(content);
  else showExplanation({ content });
};
