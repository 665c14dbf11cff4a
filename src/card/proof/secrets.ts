import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { issuers } from '@/card/issuers';
import type { CardKey } from '@/card/requests';
import { type BenefitCode, type CardDetails, toBenefitCode, toCardDetails } from '@/card/terms';
import { askWithBody, hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { proveForCard } from './proveForCard';

// What a thief could use. Each is asked for after a proof, answered once, and kept by nobody but the page that shows it: take
// them with `useSecret`, which forgets them when the page is no longer in front.

/** An empty one would look like a secret that there is none. */
const readable = <Secret>(secret: Secret, core: string): Secret => {
  if (!core) throw new Error($st('card_secret_unreadable'));
  return secret;
};
const recordOf = (reply: unknown) => (isRecord(reply) ? reply : {});
const access = { authType: AuthType.Access };

/** Number, CVV and expiry. They end without a value when the user leaves the proof. */
export const askCardDetails = ({ card_id, issuer }: CardKey): Observable<CardDetails> =>
  proveForCard('query_pay_card', { card_id }, (txn_id) =>
    askWithBody(`${hosts().straitsXHost}/${issuers[issuer].path}/detail`, { card_id, txn_id }, access),
  ).pipe(
    map((reply) => toCardDetails(recordOf(reply))),
    map((details) => readable(details, details.card_number)),
  );

/** The issuer's page on which the user sets the PIN. Its address opens once, for minutes. */
export const askPinPage = ({ card_id }: Pick<CardKey, 'card_id'>): Observable<{ url: string }> =>
  proveForCard('visa_card_set_pin', { card_id }, (txn_id) =>
    question(`${hosts().straitsXHost}/card/physical/pin_iframe`, { card_id, txn_id }),
  ).pipe(map((reply) => ({ url: String(recordOf(reply).url ?? '') })));

/** The code of a benefit that was paid for. The service itself knows that the user has just proved it. */
export const askBenefitCode = (equity_id: string): Observable<BenefitCode> =>
  proveForCard('visa_card_view_rewards', { equity_id }, () =>
    askWithBody(`${hosts().straitsXHost}/card/equity/redeem_detail`, { equity_id }, access),
  ).pipe(
    map((reply) => toBenefitCode(recordOf(reply))),
    map((benefit) => readable(benefit, benefit.redeem_code)),
  );
