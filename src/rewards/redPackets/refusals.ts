import type { Translate } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { isRecord } from '@/network/values';
import { amountText } from '@/wallet/withdrawal/amount';
import { refusalText } from '@/wallet/withdrawal/refusalText';
import { askForLevelOne } from './levelOne';

/** What the exchange lets a user send within a day, worth in US dollars. */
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

const reasons = {
  [noPacket]: 'red_packet_error_none',
  '40301003': 'red_packet_error_limits',
  '40301005': 'red_packet_error_own',
  '40301006': 'red_packet_error_region',
  '40301007': 'red_packet_error_coin',
  [dayLimitReached]: 'red_packet_error_day_limit',
} as const;

/** Codes come as numbers, or as texts. */
const codeOf = (error: unknown) => (isRecord(error) ? String(error.code) : '');

/** Nobody has this invitation code. */
export const isUnknownInvitation = (error: unknown) => codeOf(error) === noInvitationCode;

/** No packet has this code. */
export const isUnknownPacket = (error: unknown) => codeOf(error) === noPacket;

interface Circumstances {
  limitInfo?: SenderLimitInfo;
  invitationCode?: string;
}

export const reasonOf = (
  st: Translate,
  error: unknown,
  { limitInfo, invitationCode: invited }: Circumstances = {},
): string => {
  const code = codeOf(error);
  if (code === noInvitationCode && invited)
    return st('red_packet_error_invalid_invitation_code', { code: invited });
  if (code === dayLimitReached && limitInfo?.day_left)
    return st('red_packet_error_day_left', { amount: amountText(limitInfo.day_left) });
  const known = Object.entries(reasons).find(([reason]) => reason === code)?.[1];
  return known ? st(known) : refusalText(error, st);
};

/** Tells why something about a packet was refused. */
export const RedPacketParseError = (st: Translate, error: unknown, circumstances?: Circumstances) => {
  if (codeOf(error) === levelMissing) askForLevelOne();
  else
    showExplanation({
      content: reasonOf(st, error, circumstances),
    });
};
