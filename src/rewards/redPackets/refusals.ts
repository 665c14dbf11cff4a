/*
 * Turns a failed packet request into a message or a next step. The two predicates let callers
 * recognise an unknown packet or invitation code themselves. `RedPacketParseError` handles the
 * missing level first, then takes its text from `packetErrorText` and hands it to a recovery
 * action or, without one, to a plain explanation.
 */
import { recoveryActionOf } from '@/base/error/refusalTexts';
import type { Translate } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { amountText } from '@/wallet/withdrawal/amount';
import { refusalText } from '@/wallet/withdrawal/refusalText';
import { requestLevelOne } from './levelOne';

/** Daily limit for sending packets, in USD. */
export interface SenderLimitInfo {
  day_limit?: string;
  day_used?: string;
  day_left?: string;
  kyc_level?: number;
}

const noPacket = '40301001';
const levelMissing = '40301002';
const dayLimitReached = '40301004';
const noInvitationCode = '40301008';

/** The invitation code doesn't exist. */
export const isUnknownInvitation = (error: unknown) => errorCodeOf(error) === noInvitationCode;

/** The packet doesn't exist. */
export const isUnknownPacket = (error: unknown) => errorCodeOf(error) === noPacket;

interface Circumstances {
  limitInfo?: SenderLimitInfo;
  invitationCode?: string;
}

export const packetErrorText = (
  st: Translate,
  error: unknown,
  { limitInfo, invitationCode: invited }: Circumstances = {},
): string => {
  const code = errorCodeOf(error);
  if (code === noInvitationCode && invited)
    return st('red_packet_error_invalid_invitation_code', { code: invited });
  // A `day_left` of "0" is a non-empty string, so it still gets this text. A missing or empty one
  // falls through to `refusalText`.
  if (code === dayLimitReached && limitInfo?.day_left)
    return st('red_packet_error_day_left', { amount: amountText(limitInfo.day_left) });
  return refusalText(error, st);
};

/** Shows why a request about a packet was refused. */
export const RedPacketParseError = (st: Translate, error: unknown, circumstances?: Circumstances) => {
  // Must come before the text is built: this code leads to `requestLevelOne` instead of a message.
  if (errorCodeOf(error) === levelMissing) return requestLevelOne();
  const content = packetErrorText(st, error, circumstances);
  const offerAction = recoveryActionOf(error);
  if (offerAction) offerAction(content);
  else showExplanation({ content });
};
