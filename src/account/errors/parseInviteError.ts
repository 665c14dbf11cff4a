import { isLostRequest } from '@/account/protocol/retryableFailures';
import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { toText } from '@/network/values';
import { primitiveErrorText, readFailure } from './accountFailure';
import { parseErrorTips } from './parseErrorTips';

/** Text ids by the server's error codes. */
const errorTextIds: Record<number, PlainMessageId> = {
  [-99002]: 'fill_referrals_error_not_found',
  // The user has an inviter already.
  [-20002]: 'fill_referrals_error_had_bound',
  // The user has traded already.
  [-30009]: 'fill_referrals_error_had_order',
  [-30015]: 'fill_referrals_error_order_timeout',
  [-30008]: 'fill_referrals_error_expired',
  // The user has invited the owner of this code.
  [-30007]: 'fill_referrals_error_had_circle',
  [-30016]: 'fill_referrals_error_other_site',
};

/** Explains why an invitation code was rejected. */
export const parseInviteError = (translate: Translate, failure: unknown): string => {
  const primitiveText = primitiveErrorText(failure);
  if (primitiveText !== undefined) return primitiveText;
  if (isLostRequest(failure)) return parseErrorTips(translate, failure);
  const id = errorTextIds[readFailure(failure).code];
  return id ? translate(id) : `${translate('unknown_error')}\n${toText(failure)}`;
};
