import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { type BenefitCode, toBenefitCode } from '@/card/benefitTerms';
import { issuers } from '@/card/issuers';
import type { CardKey } from '@/card/requests';
import { type CardDetails, toCardDetails } from '@/card/terms';
import { AuthType } from '@/network/request/AuthType';
import { hosts, queryWithBody, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { verifyCardAction } from './verifyCardAction';

// Requests for secrets, each after a verification. Use them with `useSecret`, which clears the secret when the user leaves the
// page. Never cache or store the responses.

/** Throws if `core`, the part that the user needs, is missing: an empty secret would look valid. */
const requireSecret = <Secret>(secret: Secret, core: string): Secret => {
  if (!core) throw new Error($st('card_secret_unreadable'));
  return secret;
};
const recordOf = (response: unknown) => (isRecord(response) ? response : {});
/** For `queryWithBody`, which sends no token by default, unlike `sendQuery`. */
const requestOptions = { authType: AuthType.Access };

/** Requests number, CVV and expiry. Completes without a value if the user cancels the verification. */
export const requestCardDetails = ({ card_id, issuer }: CardKey): Observable<CardDetails> =>
  verifyCardAction('query_pay_card', { card_id }, (txn_id) =>
    queryWithBody(
      `${hosts().straitsXHost}/${issuers[issuer].path}/detail`,
      { card_id, txn_id },
      requestOptions,
    ),
  ).pipe(
    map((response) => toCardDetails(recordOf(response))),
    map((details) => requireSecret(details, details.card_number)),
  );

/** Requests the issuer's page for setting the PIN. Its address works only once, for a few minutes. The caller validates it. */
export const requestPinPage = ({ card_id }: Pick<CardKey, 'card_id'>): Observable<{ url: string }> =>
  verifyCardAction('visa_card_set_pin', { card_id }, (txn_id) =>
    sendQuery(`${hosts().straitsXHost}/card/physical/pin_iframe`, { card_id, txn_id }),
  ).pipe(map((response) => ({ url: String(recordOf(response).url ?? '') })));

/** Requests the code of a redeemed benefit. Without `txn_id`, as the service remembers the verification. */
export const requestBenefitCode = (equity_id: string): Observable<BenefitCode> =>
  verifyCardAction('visa_card_view_rewards', { equity_id }, () =>
    queryWithBody(`${hosts().straitsXHost}/card/equity/redeem_detail`, { equity_id }, requestOptions),
  ).pipe(
    map((response) => toBenefitCode(recordOf(response))),
    map((benefit) => requireSecret(benefit, benefit.redeem_code)),
  );
